namespace Zonkle.Screens.Practice;

/// <summary>Lets the player correct his year of birth. Closing it keeps the one that he told before.</summary>
public sealed class YearOfBirthForm : Component
{
    private const string TemplateName = "global/year-of-birth";

    public BirthdayCake cake = null!;

    private Action<int> _answered = null!;

    public static void Ask(int toldYear, Action<int> answered)
    {
        var form = DialogManager.SpawnForm<YearOfBirthForm>(TemplateName);
        (form.cake.ToldYear, form._answered) = (toldYear, answered);
    }

    public void OnContinueClicked() => Answer(cake.Year);

    /// <summary>Called by the back key, too.</summary>
    public void OnClose() => Answer(cake.ToldYear!.Value);

    private void Answer(int year) => DialogManager.Answer(this, () => _answered(year));
}
