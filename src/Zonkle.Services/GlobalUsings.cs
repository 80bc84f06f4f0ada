global using Zonkle.Engine;
global using Zonkle.Engine.Scenes;
global using Zonkle.Engine.Tasks;
global using Zonkle.Engine.Time;
global using Zonkle.Services.SdkBridge;
