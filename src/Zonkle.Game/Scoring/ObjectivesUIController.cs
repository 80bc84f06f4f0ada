namespace Zonkle.Game.Scoring;

public sealed class ObjectivesUIController : Component;
