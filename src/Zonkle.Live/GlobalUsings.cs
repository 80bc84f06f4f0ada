// What nearly every file here needs. All else is imported where it is used.
global using Zonkle.Engine;
global using Zonkle.Engine.Scenes;
global using Zonkle.Engine.Tasks;
global using Zonkle.Engine.Time;
global using Zonkle.Game;
global using Zonkle.Game.App;
global using Zonkle.Game.Core;
global using Zonkle.Game.Save;
global using Zonkle.Services;
