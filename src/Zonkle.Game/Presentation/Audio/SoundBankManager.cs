namespace Zonkle.Game.Presentation.Audio;

/// <summary>Loads the tables of sounds: some for the whole run, others for as long as a level lasts.</summary>
public sealed class SoundBankManager : Component
{
    public List<string> globalSoundBanks = [];

    private readonly List<uint[]> _banksToUnloadOnLevelComplete = [];
    private uint[] _globalBankIDs = [];

    public override void OnCreate() => _globalBankIDs = loadSoundBanks(globalSoundBanks);

    public override void OnQuit()
    {
        unloadSoundBanks(_globalBankIDs);
        ClearLevelSpecificSoundBanks();
    }

    /// <summary>The handles of the banks, in their order; 0 for one that can't be read.</summary>
    public uint[] loadSoundBanks(List<string> soundBanks) => [.. soundBanks.Select(name =>
    {
        uint bank = Host.Sound.LoadBank(name);
        if (bank != 0) ZDebug.Log("Successfully loaded sound bank " + name);
        return bank;
    })];

    public void CueUnloadSoundBanks(uint[] bankIDs) => _banksToUnloadOnLevelComplete.Add(bankIDs);

    public void ClearLevelSpecificSoundBanks()
    {
        foreach (uint[] banks in _banksToUnloadOnLevelComplete) unloadSoundBanks(banks);
        _banksToUnloadOnLevelComplete.Clear();
    }

    private void unloadSoundBanks(uint[] bankIDs)
    {
        foreach (uint bank in bankIDs)
            if (bank != 0) Host.Sound.UnloadBank(bank);
    }
}
