namespace Zonkle.Game.Presentation;

/// <summary>Turns what happens on the board into sounds.</summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class SoundManager : Component
{
    public void BallInBucket(Ball ball) { }

    public void BallIntoAbyss(float x) { }

    public void OnBucketHit(PhysShape shape) { }

    public void CoinFlipStart() { }

    public void CoinFlipOutcome(bool won) { }

    public void OnBumperHit(Node bumper) { }

    public void RuckelActivateMineCart() { }

    public void RuckelDeactivateMineCart() { }

    public void MoverSnapRotate(Node mover) { }

    public void PlayTWOMPLetterPopup(Node letter) { }

    public void PlayFeverHaloCollide(Node divider) { }

    public void HandleCameraZoom(FeverManager.State state) { }

    public void BossBattleFever() { }

    public void PlayFeverRainbowAnimation() { }

    public void PlayStarPopIn() { }

    public void PlayFeverScoreTallyStart() { }

    public void PlayFeverScoreTallyStop() { }

    public void PlayExtraBall() { }

    public void PlayCannonShot() { }

    public void StartBallFeverTrail(Node ballObject) { }

    public void StopBallFeverTrail(Node ballObject) { }

    public void SuperGuideActive(bool active) { }

    public void OrvikSlideGuide(bool active) { }

    public void IntroDialogOpen() { }

    public void PostDialogOpen(bool won) { }

    public void StopAllSoundFX() { }

    public void LevelPaused() { }

    public void LevelUnpaused() { }

    public void ReloadingLevel() { }

    public void LoadingNextBossLevel() { }

    public void BossBattleOutcome(bool win) { }

    public void HandleCollision(PhysShape collider, PhysShape collidee, float impactParameter) { }

    public void PegClear(Peg peg) { }

    public void PlayPegHit(int nPegsInChain) { }

    public void RespondToArmoredPegHitByBall(Peg peg, PhysShape? physShape) { }

    public void RespondToPegHitByBall(Peg peg, PhysShape? physShape, bool wasArmored) { }

    public void SpiderWebbedPegHit(Node peg) { }

    public void OrielPetalFall(float x) { }
}
