/*
 * Receives events of play as calls, one method to a kind of event, and answers them with empty
 * bodies: a call returns at once, plays nothing and changes nothing. The class has no fields, so
 * no call depends on an earlier one, and pairs such as start and stop may come in any order, twice
 * or alone. No argument is read, so null, zero or negative values make no difference here. All
 * methods return void, so a caller can't learn from them whether or how long something sounds.
 */
namespace Zonkle.Game.Presentation;

/// <summary>Turns what happens on the board into sounds.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class SoundManager : Component
{
    // Level flow and dialogs

    public void IntroDialogOpen() { }

    public void PostDialogOpen(bool success) { }

    public void ReloadingLevel() { }

    public void LevelPaused() { }

    public void LevelUnpaused() { }

    public void LoadingNextBossLevel() { }

    public void BossBattleOutcome(bool win) { }

    public void BossBattleFever() { }

    public void PointOfLoss() { }

    public void RemixDialogOpen() { }

    public void RemixSpinStart() { }

    /// <summary>
    /// The distance is neither added up nor compared with the last one, so it doesn't matter how
    /// often a spin reports its ticks.
    /// </summary>
    public void RemixSpinTick(float distance) { }

    /// <summary>
    /// The only one of the three spin calls with a result; null is allowed for it and is not told
    /// apart from a power.
    /// </summary>
    public void RemixSpinStop(MasterPower? master) { }

    public void MasterDialogBoxOpen(Template masterSpritePrefab) { }

    public void CoinFlipStart() { }

    public void CoinFlipOutcome(bool outcome) { }

    public void CuratedRandomnessDisplayText() { }

    public void CuratedRandomnessShufflePegs() { }

    public void CuratedRandomnessDropPegs() { }

    public void SideCannonsAnimateIn() { }

    public void SideCannonsAnimateOut() { }

    /// <summary>
    /// No list of running sounds is kept in this class, so there is nothing here for the call to go
    /// through.
    /// </summary>
    public void StopAllSoundFX() { }

    public void PlayFart(int index) { }

    // Ball, cannon, bucket and pegs

    public void PlayCannonShot() { }

    public void BallInBucket(Ball ball) { }

    public void PlayExtraBall() { }

    public void BallIntoAbyss(float x) { }

    public void OnBucketHit(PhysShape shape) { }

    public void BallEnterWarp(Node ball) { }

    public void BallExitWarp(Node ball) { }

    public void StartBallFeverTrail(Node ball) { }

    public void StopBallFeverTrail(Node ball) { }

    /// <summary>
    /// The shape may be null but the peg may not, by their types; neither is looked at.
    /// </summary>
    public void RespondToPegHitByBall(Peg peg, PhysShape? physShape, bool wasArmored) { }

    public void RespondToArmoredPegHitByBall(Peg peg, PhysShape? physShape) { }

    public void SpiderWebbedPegHit(Node peg) { }

    public void PegClear(Peg peg) { }

    public void PlayPegHit(int nPegsInChain) { }

    /// <summary>
    /// Both shapes have the same type, so the compiler won't notice if a caller swaps them.
    /// </summary>
    public void HandleCollision(PhysShape collider, PhysShape collidee, float impactParameter) { }

    // Board elements

    public void OnBumperHit(Node bumper) { }

    public void OnKeyHit(Node key) { }

    public void HiderToggle(bool isOpen, Node hider) { }

    public void EggCrack(bool hasCracked) { }

    public void EggDroppedInBucket(Node egg) { }

    public void GemInBucket(Node gem) { }

    public void ExplodingBarrelCrack(Node barrel) { }

    public void ExplodingBarrelExplode(Node barrel) { }

    public void FirePitBurnBall(Node pit) { }

    public void FirePitDestroyed(Node pit) { }

    public void BaddieMoving(Node baddie) { }

    public void FrogMoving(Node frog) { }

    public void FrogExplode(Node frog) { }

    public void SpiderReady(Node spider) { }

    public void SpiderWebShoot(Node spider) { }

    public void SpiderWebShotComplete(Node peg) { }

    public void TimeBombCountDown(int count) { }

    public void TimeBombExplode(Node bomb) { }

    public void MoverSnapRotate(Node mover) { }

    public void AutoCannonCollision(Node cannon) { }

    // Masters' powers

    public void TavelaBreathGuide() { }

    /// <summary>
    /// Peg and toucher are both plain nodes: only their order tells them apart.
    /// </summary>
    public void GumbrelSlimeBallHit(Node peg, Node toucher, bool isArmored) { }

    public void GumbrelSlimeDrip(Node peg) { }

    /// <summary>
    /// One method takes both the switching on and the switching off, and the same value twice in a
    /// row does no harm, as no state is kept.
    /// </summary>
    public void GumbrelGoopGuide(bool isActive) { }

    public void SuperGuideActive(bool isActive) { }

    /// <summary>
    /// Stands by itself: it doesn't go through SuperGuideActive, nor does that call this.
    /// </summary>
    public void StopSuperGuide() { }

    public void OrvikSlideGuide(bool isActive) { }

    public void FizzetSodaCanHitPeg(Node peg) { }

    public void FizzetSodaCanExplode(Node ball) { }

    public void FizzetSodaSprayStart(Node sodaSpray) { }

    public void RuckelActivateMineCart() { }

    public void RuckelDeactivateMineCart() { }

    public void RuckelRocketCountdown() { }

    public void RuckelRocketFire() { }

    public void OrielSunBurst(float x) { }

    public void OrielPetalFall(float x) { }

    // Boosts

    public void RainbowBallCreated(Node ball) { }

    public void RainbowBallHitPeg(Node ball) { }

    public void FireballCreated(Node ball) { }

    public void FireballHitPeg(Node ball) { }

    public void GreenPegCreated(Node peg) { }

    public void EggNetDestroyed() { }

    public void ActivateLightningBoltBoost() { }

    public void TriggerLightningBolt(Node bolt, float x) { }

    // The finale and results

    public void HandleCameraZoom(FeverManager.State zoomState) { }

    public void StyleShot(StyleShotsManager.StyleShot shotType) { }

    public void PlayStarSlideIn() { }

    public void PlayStarPopIn() { }

    public void PlayFeverRainbowAnimation() { }

    public void PlayFeverHaloCollide(Node divider) { }

    public void PlayTWOMPLetterPopup(Node letter) { }

    public void PlayFeverScoreTallyStart() { }

    public void PlayFeverScoreTallyStop() { }

    public void PlayBossScoreTallyStart(bool playerWon) { }

    // By name

    public void GenericSoundEvent(string name, Node? emitter) { }

    /// <summary>
    /// Takes null like GenericSoundEvent, and doesn't read the emitter's position.
    /// </summary>
    public void UpdateObjectPositionRTPC(Node? emitter) { }
}
