// What nearly every file here needs. All else is imported where it is used.
global using Zonkle.Engine;
global using Zonkle.Engine.Scenes;
global using Zonkle.Engine.Tasks;
global using Zonkle.Engine.Time;
global using Zonkle.Services.SdkBridge;
