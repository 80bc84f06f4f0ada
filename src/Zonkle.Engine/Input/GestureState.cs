namespace Zonkle.Engine.Input;

/// <summary>How far a gesture has come. A tap or press goes straight to <see cref="Recognized"/>, a drag changes until it has ended.</summary>
public enum GestureState { Possible = 0, Began = 2, Changed = 3, Ended = 4, Recognized = Ended, Cancelled = 5 }
