// What nearly every file here needs. All else is imported where it is used.
global using System.Numerics;
global using Zonkle.Engine;
global using Zonkle.Engine.Content;
global using Zonkle.Engine.Graphics;
global using Zonkle.Engine.Scenes;
global using Zonkle.Engine.Tasks;
global using Zonkle.Engine.Time;
global using Zonkle.Game.Board;
global using Zonkle.Progress;
global using Zonkle.Progress.Levels;
global using Zonkle.Services;
