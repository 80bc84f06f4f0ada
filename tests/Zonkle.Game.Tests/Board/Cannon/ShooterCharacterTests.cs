/*
 * Checks how the character on the cannon idles, reacts, turns and looks, and how long the
 * free-ball text stays up. Each test builds its own ShootingRange, drives the cannon or the board
 * directly, lets game time pass with Game.Run and then reads the animation state or the nodes. The
 * board is reached through statics, so a range has to exist before they are used.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Presentation;
using State = Zonkle.Game.Presentation.CharacterAnimation.State;

namespace Zonkle.Game.Tests.Board.Cannon;

public sealed class ShooterCharacterTests
{
    [Fact]
    public void The_Master_idles_with_variations_and_fears_the_last_ball()
    {
        using var range = new ShootingRange();
        CharacterAnimation orvik = range.Cannon.character!.GetCharacterAnimation()!;
        var moods = new HashSet<State>();
        // Forty steps of 0.5 s sample 20 s of game time. The set must end up with exactly the two
        // idle states, so a third mood fails the test, and so does a missing variation.
        for (int i = 0; i < 40; i++)
        {
            range.Game.Run(0.5f);
            moods.Add(orvik.GetState());
        }
        Assert.Equal([State.ShooterIdle, State.ShooterIdleVariation], moods.Order());

        // Passing through ShotInProgress makes the return to ReadyToShoot a real change of state,
        // with the count already at one.
        ShootingRange.Board.SetBallCount(1);
        ShootingRange.Board.SetState(BoardManager.State.ShotInProgress);
        ShootingRange.Board.SetState(BoardManager.State.ReadyToShoot);
        Assert.Equal(State.ShooterNervous, orvik.GetState());
    }

    [Fact]
    public void A_reaction_interrupts_the_idling_but_not_an_active_power()
    {
        using var range = new ShootingRange();
        CharacterAnimation orvik = range.Cannon.character!.GetCharacterAnimation()!;
        range.Cannon.PlayReactionAnimation(State.ShooterExcited);
        Assert.Equal(State.ShooterExcited, orvik.GetState());
        range.Game.Run(5f);
        Assert.NotEqual(State.ShooterExcited, orvik.GetState());

        Managers.masterPowersManager.ActivateCurrentPower(null, null);
        // The short run lets the power's animation begin before the reaction is requested. The ten
        // seconds at the end show that the reaction was dropped and not merely put off.
        range.Game.Run(0.1f);
        range.Cannon.PlayReactionAnimation(State.ShooterExcited);
        Assert.Equal(State.ShooterActivePower, orvik.GetState());
        range.Game.Run(10f);
        Assert.Equal(State.ShooterActivePower, orvik.GetState());
    }

    [Fact]
    public void The_Master_turns_round_only_when_the_aim_crosses_to_the_other_side()
    {
        using var range = new ShootingRange();
        ShooterCharacter character = range.Cannon.character!;
        Assert.True(character.characterRoot.LocalScale.X > 0f);
        // Measured from the start, the aim goes to -15, -30, +10 and +25 degrees. The sign of the
        // scale changes only at -30 and +25, so +10 is not yet enough to turn him back.
        range.Cannon.Rotate(-15f, true);
        Assert.True(character.characterRoot.LocalScale.X > 0f);
        range.Cannon.Rotate(-15f, true);
        Assert.True(character.characterRoot.LocalScale.X < 0f);
        range.Cannon.Rotate(40f, true);
        Assert.True(character.characterRoot.LocalScale.X < 0f);
        range.Cannon.Rotate(15f, true);
        Assert.True(character.characterRoot.LocalScale.X > 0f);
    }

    [Fact]
    public void His_eyes_follow_the_aim()
    {
        using var range = new ShootingRange();
        Node eye = range.Cannon.character!.characterRoot.FindBelow("Gaze Left")!;
        range.Aim(18f);
        range.Game.Run(0.5f);
        float right = eye.LocalPosition.X;
        // 342 degrees is 18 degrees to the other side, the mirror image of the first aim.
        range.Aim(342f);
        range.Game.Run(0.5f);
        Assert.True(right > eye.LocalPosition.X, $"{right} {eye.LocalPosition.X}");
    }

    [Fact]
    public void A_second_free_ball_keeps_the_text_until_its_own_time_is_over()
    {
        using var range = new ShootingRange();
        Shooter cannon = range.Cannon;
        // A count of zero must not show the text.
        cannon.ShowFreeBallText(0);
        Assert.False(cannon.freeBallText!.Node.ActiveSelf);
        cannon.ShowFreeBallText(25000);
        // In units of freeBallTextTime, the second text comes at 0.5 and the checks at 1.25 and
        // 1.75. The first would have ended at 1.0; the second lasts until 1.5.
        range.Game.Run(cannon.freeBallTextTime * 0.5f);
        cannon.ShowFreeBallText(75000);
        range.Game.Run(cannon.freeBallTextTime * 0.75f);
        Assert.True(cannon.freeBallText.Node.ActiveSelf);
        range.Game.Run(cannon.freeBallTextTime * 0.5f);
        Assert.False(cannon.freeBallText.Node.ActiveSelf);
    }
}
