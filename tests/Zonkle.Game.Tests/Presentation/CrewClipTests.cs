/*
 * Checks that a clip leaves no traces on a character's bones when another one interrupts it. Two
 * copies of the same template stand in one scene: the first plays each clip partway and is then
 * sent to "idle", the second is only sent to "idle" and shows how things should look. Half a
 * second later both are compared bone by bone.
 */
using System.Numerics;
using CustomBoneAnimation;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Content;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Tests.Presentation;

/// <summary>Masters change their mood at any moment.</summary>
public sealed class CrewClipTests
{
    public static TheoryData<string> Characters =>
        [.. Directory.GetFiles(Path.Combine(ContentFolder.Find(), "characters"), "*.json").Select(static file => Path.GetFileNameWithoutExtension(file))];

    [Theory]
    [MemberData(nameof(Characters))]
    public void Whatever_interrupts_a_clip_clears_it_away(string character)
    {
        using var game = new TestGame(("stage", $$"""[{ "template": "characters/{{character}}" }, { "template": "characters/{{character}}" }]"""));
        game.Load("stage");
        CharacterAnimation[] pair = [.. game.Host.Scenes.Root.GetAllBelow<CharacterAnimation>()];
        AnimationPlayer played = pair[0].Node.Require<AnimationPlayer>(), fresh = pair[1].Node.Require<AnimationPlayer>();
        foreach (string clip in pair[0].Node.Require<CharacterRig>().File.Clips.Keys)
        {
            foreach (float part in (float[])[0.3f, 0.7f])
            {
                played.Play(clip, StopMode.All);
                // Length divided by speed is the time the clip really takes: one of 2 s at speed 2
                // is stopped after 0.3 s and after 0.7 s.
                game.Run(played.GetState(clip)!.Length / played.GetState(clip)!.Speed * part);
                played.Play("idle", StopMode.All);
                fresh.Play("idle", StopMode.All);
                // Both start "idle" from its beginning, so the same pose is due in both when they
                // are compared.
                played.GetState("idle")!.Time = fresh.GetState("idle")!.Time = 0f;
                game.Run(0.5f);
                BoneAnimation cleared = pair[0].Node.Require<BoneAnimation>(), clean = pair[1].Node.Require<BoneAnimation>();
                AnimationBone[] left = cleared.mBoneSource, right = clean.mBoneSource;
                for (int i = 0; i < left.Length; i++)
                {
                    string what = $"{clip}, stopped at {part}: {left[i].boneName}";
                    Assert.True(left[i].visible == right[i].visible, what + " is left over or missing");
                    // Bones whose name starts with "Gaze" may stand elsewhere, but their
                    // visibility and picture are still compared.
                    if (!left[i].boneName.StartsWith("Gaze")) Assert.True(Vector3.Distance(left[i].boneTransform.LocalPosition, right[i].boneTransform.LocalPosition) < 0.02f, what + " stands elsewhere");
                    // Each bone owns four texture corners in a row, so bone 3 has 12 to 15. What a
                    // hidden bone would show doesn't matter.
                    if (left[i].visible) Assert.True(clean.mUVs.AsSpan(4 * i, 4).SequenceEqual(cleared.mUVs.AsSpan(4 * i, 4)), what + " shows another picture");
                }
            }
        }
    }
}
