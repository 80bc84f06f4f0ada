using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Practice;

/// <summary>The player's year of birth: the tape sets it, the candles show it.</summary>
public sealed class BirthdayCake : Component
{
    /// <summary>The age at which the tape begins: no hint at what would be a good answer.</summary>
    private const int FirstAge = 30;

    public YearTape tape = null!;

    /// <summary>The candles on the cake.</summary>
    public Label[] digits = [];

    /// <summary>The year that he told before, if any.</summary>
    public int? ToldYear { get; set; }

    public int Year => tape.Year;

    public override void OnStart()
    {
        tape.YearChanged += ShowYear;
        tape.ShowYear(ToldYear ?? Clock.LocalNow.Year - FirstAge);
    }

    private void ShowYear(int year)
    {
        string text = $"{year}";
        for (int i = 0; i < digits.Length; i++) digits[i].Text = text[i..(i + 1)];
    }
}
