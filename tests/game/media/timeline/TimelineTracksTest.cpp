/*
 * Puts many kinds of timeline track on small casts of objects and compares what they leave there
 * with expected text or positions. Track and Tracks assemble the JSON, TimelineStage builds the
 * director, Show jumps to a time, and StateOf turns an object's state into a string that a row can
 * quote. Later tests cover what a stop undoes, where a tween takes its start, event clips, and
 * sounds. The sound tests go through PlaySound and AudioStage instead, where Run lets time pass
 * and gives the level heard.
 */
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/media/timeline/tracks/EventsTrack.h"
#include "game/media/timeline/tracks/RectTransformTweenTrack.h"
#include "game/media/timeline/tracks/TransformTweenTrack.h"
#include "tests/game/media/audio/AudioStage.h"
#include "tests/game/media/timeline/TimelineStage.h"

namespace Corvane::World::TrackTests {

using namespace Testing;

// Halfway from Toy to Goal is at 3,2,2 with turn 30 and scale 3, which several rows build on. The
// toy's values are not the usual zeros and ones, so a track that ignores its object's own state is
// found out.
const std::string Props = R"(
    {"name": "Toy", "at": [1, 2], "turn": 10, "scale": 2, "components": [{"is": "SpriteRenderer"}]},
    {"name": "Goal", "at": [5, 2, 4], "turn": 50, "scale": 4, "components": [{"is": "SpriteRenderer"}]},
    {"name": "Card", "at": [0, 40], "size": [100, 50], "components": [{"is": "Image"}]})";

// A clip with no "at" begins where the one before it ends, and one with no "for" lasts a second;
// the times in the rows rely on both. `more` holds members of the track itself.
std::string Track(std::string_view kind, std::string_view target, std::string_view clips, std::string_view more = "") {
  return Format(R"({{"is": "{0}", "target": "{1}", "clips": [{2}], {3}}})", kind, target, clips, more);
}

std::string Tracks(const std::string& tracks) { return "\"tracks\": [" + tracks + "]"; }

/// All that a track could have changed about an object.
std::string StateOf(Ref<Transform> object) {
  auto axes = [](Vector3 v) { return Format("{0:0.##},{1:0.##},{2:0.##}", v.x, v.y, v.z); };
  if (Ref<RectTransform> card = object.As<RectTransform>()) {
    return Format("at {0} size {1} {2}", axes(card->GetAnchoredPosition3D()), axes({card->GetSizeDelta(), 0}),
                  card->GetComponent<Image>()->GetColor());
  }
  const auto picture = object->GetComponent<SpriteRenderer>();
  return Format("at {0} turn {1} scale {2}{3}{4}{5}", axes(object->GetLocalPosition()),
                axes(object->GetLocalEulerAngles()), axes(object->GetLocalScale()),
                object->GetOwner()->IsActive() ? "" : " inactive", picture->IsEnabled() ? "" : " hidden",
                picture->GetColor() == Color::White ? "" : " tinted");
}

// Some rows by number: the first is at 3,2,2 halfway to Goal, and its extrapolation adds 3 to y.
// RotationTrack goes from 10 to 410 the long way, through 210. A TransformTweenTrack with numbers
// for both ends of a rotation adds the change to the object's own turn, 10 + 90 = 100, while an
// end alone is absolute. Its curve of 1.5 overshoots to 10 + 40 * 1.5 = 70, but the color tween's
// interpolation of 1.3 is held at its end.
TEST("each kind of clip puts its object where it should be") {
  const struct {
    const char* Track;
    const char* Clips;
    // The keys of a PositionCurvesClip are in seconds, not shares of the clip: after 1 of its 4 s,
    // x is halfway to the key [2, 8], so 4.
    double Time;
    // Looked for within the text of StateOf. The space at the end closes a number, so that 2 does
    // not match 2.5.
    const char* Expected;
  } cases[] = {
      {"TweenPositionTrack", R"({"end": "#Goal", "yExtrapolation": [[0, 0], [0.5, 3], [1, 0]]})", 0.5, "at 3,5,2 "},
      {"TweenPositionTrack",
       R"({"is": "PositionOffsetClip", "offset": [0, 1]}, {"is": "PositionOffsetClip", "offset": [1, 0]})", 1.5,
       "at 1.5,3,0 "},
      {"TweenPositionTrack", R"({"is": "PositionCurvesClip", "for": 4, "position": [0, 7], "x": [[0, 0], [2, 8]]})", 1,
       "at 4,7,0 "},
      {"RotationTrack", R"({"useStartRotation": false, "endRotation": [0, 0, 410]})", 0.5, "turn 0,0,210 "},
      {"RotationTrack", R"({"is": "RotationAroundAxisClip", "angle": 90})", 1, "turn 0,0,100 "},
      {"RotationTrack", R"({"is": "RotationFollowTweenClip", "endRotation": "#Goal"})", 0.5, "turn 0,0,30 "},
      {"RotationTrack", R"({"is": "RotationLookAtClip", "lookAtTransform": "#Goal"})", 1, "turn 0,45,0 "},
      {"TweenScaleTrack", R"({"endScale": 2, "yInterpolation": 0})", 1, "scale 2,1,2"},
      {"TweenScaleTrack", R"({"is": "ScaleWithTransformTweenClip", "endScale": "#Goal"})", 0.5, "scale 3,3,3"},
      {"TransformTweenTrack", R"({"position": {"to": [3, 9], "axes": "x"}})", 0.5, "at 2,2,0 "},
      {"TransformTweenTrack", R"({"position": {"offset": {"y": [[0, 0], [0.5, 1], [1, 0]]}}})", 0.5, "at 1,3,0 "},
      {"TransformTweenTrack", R"({"rotation": {"from": 0, "to": 90}})", 1, "turn 0,0,100 "},
      {"TransformTweenTrack", R"({"rotation": {"to": 90}, "scale": {"to": [4, 6]}})", 1, "turn 0,0,90 scale 4,6,1"},
      {"TransformTweenTrack", R"({"rotation": {"to": "#Goal", "curve": 1.5}})", 1, "turn 0,0,70 "},
      {"TransformTweenTrack", R"({"after": "None", "position": {"to": [3, 9]}}, {"at": 2})", 1.5, "at 1,2,0 "},
      {"RectTransformTweenTrack", R"({"position": {"to": [100, 0], "axes": "x"}, "size": {"to": [200, 50]}})", 0.5,
       "at 50,40,0 size 150,50,0"},
      {"GraphicColorTweenTrack", R"({"to": [1, 0, 0, 0]})", 0.5, "#FF808080"},
      {"GraphicColorTweenTrack", R"({"from": "#000000", "to": "#808080", "interpolation": 1.3})", 1, "#808080FF"},
      {"GameObjectActivationTrack", "", 0, "inactive"},
      {"EnableComponentTrack", R"({"at": 1})", 0.5, "hidden"},
      {"RendererTrack", R"({}, {"at": 2})", 1.5, "hidden"},
  };
  for (const auto& row : cases) {
    const std::string kind = row.Track;
    const std::string target = kind.starts_with("Rect") || kind.starts_with("Graphic") ? "Card" : "Toy";
    TimelineStage stage(Tracks(Track(kind, "#" + target, row.Clips)), "", Props);
    // A frame shown earlier must not count twice: a clip that took its start from this one, not
    // from the object's own state, would end elsewhere.
    stage.Show(0.25);
    stage.Show(row.Time);
    const std::string state = StateOf(stage.Find(target));
    CHECK_MESSAGE(state.find(row.Expected) != state.npos, kind, " ", std::string(row.Clips), " gave ", state);
  }
}

TEST("two tweens in a row end alike, played through or jumped into") {
  const std::string tracks = Tracks(
      Track("TransformTweenTrack", "#Toy", R"(
        {"for": 0.3, "position": {"to": [5, 5]}, "rotation": {"from": 0, "to": 20}, "scale": {"to": 3}},
        {"for": 0.4, "position": {"to": [7, 1]}, "rotation": {"from": 0, "to": 20}, "scale": {"to": 1}})") +
      "," + Track("RectTransformTweenTrack", "#Card", R"(
        {"for": 0.3, "position": {"to": [10, 10]}}, {"for": 0.4, "position": {"to": [20, 0]}})") +
      "," +
      Track("GraphicColorTweenTrack", "#Card", R"({"for": 0.3, "to": "#000000"}, {"for": 0.4, "to": "#440000"})") +
      "," + Track("TweenPositionTrack", "#Goal", R"({"is": "PositionOffsetClip", "for": 0.3, "offset": [2, 0]},
        {"is": "PositionOffsetClip", "for": 0.4, "offset": [0, 2]})"));
  TimelineStage played(tracks, "", Props);
  TimelineStage jumped(tracks, "", Props);
  played.Player->Play();
  // 31 steps show 30/60 = 0.5 s, halfway through the second clips. The jump never shows the first
  // ones, so their ends have to be worked out as the second clips' starts.
  Step(31);
  jumped.Show(0.5);

  for (TimelineStage* stage : {&played, &jumped}) {
    // The toy is halfway from 5,5 to 7,1. Its turns add up, 10 + 20 + 10 = 40, and its scale is
    // halfway from 3 to 1.
    CHECK(StateOf(stage->Toy) == "at 6,3,0 turn 0,0,40 scale 2,2,2");
    CHECK(StateOf(stage->Find("Card")) == "at 15,5,0 size 100,50,0 #220000FF");
    CHECK(StateOf(stage->Find("Goal")).starts_with("at 7,3,4 "));
  }
}

TEST("a revert leaves every bound object as it was, on a stop, at the end, and when the player is disposed") {
  // Each starts away from the object's own state, so that a first frame shown after the revert would be seen.
  const std::pair<std::string, std::string> tracks[] = {
      {"TransformTweenTrack", R"({"position": {"from": 7, "to": 9}, "rotation": {"from": 30, "to": 60},
          "scale": {"from": 5, "to": 6}})"},
      {"TweenPositionTrack", R"({"start": "#Goal", "end": "#Goal"})"},
      {"RotationTrack", R"({"startRotation": [0, 0, 70], "endRotation": [0, 0, 90]})"},
      {"TweenScaleTrack", R"({"startScale": 5, "endScale": 6})"},
      {"AnimationTrack", R"({"curves": {"at.x": 8, "turn": 40, "scale": 3, "SpriteRenderer.color.a": 0.5}})"},
      {"GameObjectActivationTrack", R"({"at": 0.9, "for": 0.05})"},
      {"EnableComponentTrack", R"({"at": 0.9, "for": 0.05})"},
      {"RendererTrack", R"({"at": 0.9, "for": 0.05})"},
      {"RectTransformTweenTrack", R"({"position": {"from": 7, "to": 9}, "size": {"from": 1, "to": 2}})"},
      {"GraphicColorTweenTrack", R"({"from": "#FF0000", "to": "#00FF00"})"},
  };
  std::string timeline, children = Props;
  for (const auto& [kind, clips] : tracks) {
    // Each track gets an object of its own, named after its kind, so a failure names the track.
    // RendererTrack takes its own setting for the time after the play, on top of the director's
    // rule.
    timeline += Track(kind, "#" + kind, clips, kind == "RendererTrack" ? R"("postPlaybackState": "Revert")" : "") + ",";
    const bool isUi = kind.starts_with("Rect") || kind.starts_with("Graphic");
    children += Format(R"(, {{"name": "{0}", "at": [1, 2], "turn": 10, "components": [{{"is": "{1}"}}]}})", kind,
                       isUi ? "Image" : "SpriteRenderer");
  }

  const std::function<void(TimelineStage&)> endings[] = {[](TimelineStage& stage) { stage.Player->Stop(); },
                                                         [](TimelineStage&) { Wait(1); },
                                                         [](TimelineStage& stage) { stage.Director->DestroyPlayer(); }};
  for (const auto& end : endings) {
    // The third ending sets no stop rule, so disposing of the player has to revert by itself. The
    // comparison is by address, and therefore the loop must go through references into `endings`.
    TimelineStage stage(Tracks(timeline), &end == &endings[2] ? "" : R"("stopBehaviour": "Revert")", children);
    std::map<std::string, std::string> before;
    for (const auto& track : tracks) before[track.first] = StateOf(stage.Find(track.first));

    stage.Player->Play();
    // Half a second in, the three switch tracks are before their clips at 0.9 and so keep their
    // objects off, which makes them differ too.
    Wait(0.5);
    for (const auto& entry : before) CHECK_MESSAGE(StateOf(stage.Find(entry.first)) != entry.second, entry.first);
    end(stage);
    Step(3);
    for (const auto& entry : before) CHECK_MESSAGE(StateOf(stage.Find(entry.first)) == entry.second, entry.first);
  }
}

TEST("without a revert only activation is undone, and a rotation that holds never is") {
  TimelineStage left(Tracks(Track("GameObjectActivationTrack", "#Toy", R"({"at": 1})") + "," +
                            Track("TweenScaleTrack", "#Toy", R"({"startScale": 5, "endScale": 5})")),
                     R"("stopBehaviour": "LeaveAsIs")", Props);
  TimelineStage held(
      Tracks(Track("RotationTrack", "#Toy", R"({"startRotation": [0, 0, 70]})", R"("extrapolateBehaviour": "Hold")")),
      R"("stopBehaviour": "Revert")", Props);
  for (TimelineStage* stage : {&left, &held}) {
    // Half a second is before the activation clip at 1, so the toy is off at this point; the scale
    // stands at 5 and the held turn at 70.
    stage->Show(0.5);
    stage->Player->Stop();
  }
  CHECK(StateOf(left.Toy) == "at 1,2,0 turn 0,0,10 scale 5,5,5");
  // Hold outlasts even the Revert rule: the turn is 70, not the toy's own 10.
  CHECK(StateOf(held.Toy) == "at 1,2,0 turn 0,0,70 scale 2,2,2");
}

TEST("a tween that starts from the last stop keeps its object before the first, and draws its range once a play") {
  TimelineStage stage(Tracks(Track("TransformTweenTrack", "#Toy",
                                   R"({"scale": {}, "position": {"to": {"min": [10, 2], "max": [20, 2]}}})",
                                   R"("originalStateMode": "OnStop")")),
                      R"("stopBehaviour": "ForceLastFrame")", Props);
  stage.Show(0);
  CHECK(StateOf(stage.Toy) == "at 1,2,0 turn 0,0,10 scale 2,2,2");
  stage.Show(0.5);
  // The stop shows the end of the same draw. With x going from 1 to e, halfway is (1 + e) / 2, so
  // e is 2 * half - 1.
  const float half = stage.X();
  stage.Player->Stop();
  const float end = stage.X();
  CHECK(end == Near{2 * half - 1});
  CHECK(end >= 10);

  // The stop has become the new start, so time 0 shows the place where the toy was left.
  stage.Show(0);
  CHECK(stage.X() == end);
  stage.Show(1);
  // After the stop the range is drawn again, and the two draws would agree only by chance.
  CHECK(stage.X() != Near{end});
}

TEST("a tween that starts from each play takes its state once, also when a frame was shown before the play") {
  TimelineStage stage(Tracks(Track("TransformTweenTrack", "#Toy", R"({"position": {"to": [13, 2]}})",
                                   R"("originalStateMode": "OnPlay")")),
                      "", Props);
  // Moved after the stage is built, so 3 and not 1 is the start: halfway to 13 is 8. If Play took
  // the state again from the frame shown, its first step would give (8 + 13) / 2 = 10.5.
  stage.Toy->SetLocalPosition({3, 2, 0});
  stage.Show(0.5);
  stage.Player->Play();
  Step();
  CHECK(stage.X() == 8);
}

TEST("tweens in the world's space see through the parent, and are put back") {
  // The cart's turn of 90 and scale of 2 put the toy's local 1,0 at 2,2 in the world, with turn
  // 90. Halfway to Goal is then 4,3 and turn 60.
  const std::string cast = R"({"name": "Goal", "at": [6, 4], "turn": 30},
      {"name": "Cart", "at": [2, 0], "turn": 90, "scale": 2, "children": [{"name": "Toy", "at": [1, 0]}]})";
  const std::string timelines[] = {
      Track("TransformTweenTrack", "#Cart/Toy", R"({"position": {"to": "#Goal"}, "rotation": {"to": "#Goal"}})",
            R"("useLocalSpace": false)"),
      Track("TweenPositionTrack", "#Cart/Toy", R"({"end": "#Goal"})") + "," +
          Track("RotationTrack", "#Cart/Toy", R"({"is": "RotationFollowTweenClip", "endRotation": "#Goal"})",
                R"("useWorldTransform": true)")};
  for (const std::string& tracks : timelines) {
    TimelineStage stage(Tracks(tracks), R"("stopBehaviour": "Revert")", cast);
    const Ref<Transform> toy = stage.Find("Cart/Toy");
    stage.Show(0.5);
    CHECK(glm::distance(toy->GetPosition(), Vector3(4, 3, 0)) == Near{0});
    CHECK(toy->GetEulerAngles().z == Near{60});
    stage.Player->Stop();
    CHECK(glm::distance(toy->GetLocalPosition(), Vector3(1, 0, 0)) == Near{0});
    CHECK(toy->GetEulerAngles().z == Near{90});
  }
}

TEST("a tween clip lists the ends that it leaves to its director, and states can be printed") {
  TimelineStage stage(Tracks(Track("TransformTweenTrack", "#Toy", R"({"position": {"from": 1, "to": "#Goal"},
      "rotation": {"enabled": false, "to": "#Goal"}, "scale": {"from": "#Goal", "to": "#Card"}})")),
                      "", Props);
  const Shared<TimelineClip> clip = stage.Player->GetTimelineAsset()->GetOutputTracks()[0]->GetClips()[0];
  const auto tweens = clip->GetAsset().As<TransformTweenClip>();
  std::string listed;
  // The 3 is only handed back in ClipIndex. A number such as the position's `from` is no
  // reference, and the switched-off rotation lists nothing, though its end names an object.
  for (const ExposedReferenceInfo& end : tweens->GetExposedProperties(3)) {
    CHECK(end.Clip == clip);
    listed += Format("{0} {1}.{2} ", end.ClipIndex, &end.FieldOwner.get() == &tweens->scale ? "scale" : "position",
                     end.FieldInfo);
  }
  CHECK(listed == "3 position.toTransform 3 scale.fromTransform 3 scale.toTransform ");

  CHECK(TransformState(stage.Toy, {}).ToString() ==
        "Position: (1.00, 2.00, 0.00), Rotation: (0.00, 0.00, 0.09, 1.00), Scale: (2.00, 2.00, 2.00)");
  CHECK(RectTransformState(stage.Find("Card")).ToString() ==
        "AnchoredPosition: (0.00, 40.00, 0.00), Size: (100.00, 50.00)");
}

TEST("a switch that content has wired up follows its track, and is on after a revert") {
  TimelineStage stage(Tracks(Track("EnableComponentTrack", "#Wire:BooleanUpdateComponent", R"({"at": 1}, {"at": 3})")),
                      R"("stopBehaviour": "Revert")", Props + R"(, {"name": "Wire", "components": [
      {"is": "BooleanUpdateComponent", "onChange": {"target": "#Toy", "call": "SetActive"}}]})");
  // The clips last from 1 to 2 and from 3 to 4, so only 1.5 is on. The loop ends while the switch
  // is off, which leaves the stop something to restore.
  for (double time : {0.5, 1.5, 2.5}) {
    stage.Show(time);
    CHECK(stage.Toy->GetOwner()->IsActive() == (time == 1.5));
  }
  stage.Player->Stop();
  CHECK(stage.Toy->GetOwner()->IsActive());
}

TEST("an event clip fires once each time it is entered, whatever the other clips of its track do") {
  TimelineStage stage(Tracks(R"({"is": "EventsTrack", "clips": [
      {"for": 0.2, "trackEvent": {"is": "EventIntConfig"}, "intParam": 7},
      {"at": 0.5, "for": 0.2, "trackEvent": {"is": "EventStringConfig"}, "stringParam": "moo"}, {"for": 0.1}]})"));
  // Clips are counted in the order written. The third has no event and follows directly on the
  // second, at 0.7.
  auto config = [&](int clip) {
    const Ref<TrackAsset> track = stage.Player->GetTimelineAsset()->GetOutputTracks()[0];
    return track->GetClips()[clip]->GetAsset().As<EventsTrackClip>()->trackEvent;
  };
  std::string heard;
  config(0).As<EventIntConfig>()->eventTrigger.Add([&](int number) { heard += std::to_string(number); }).Keep();
  config(1).As<EventStringConfig>()->eventTrigger.Add([&](auto& text) { heard += text; }).Keep();

  stage.Player->Play();
  Wait(1);
  CHECK(heard == "7moo");
  stage.Player->Play();
  // 0.3 s enter the first clip again but not the one at 0.5. The stop must not fire it once more,
  // though it goes back to time 0, inside that clip.
  Wait(0.3);
  stage.Player->Stop();
  CHECK(heard == "7moo7");
}

/// A director whose timeline leaves its sound, a steady tone of ten seconds, to the test.
Shared<ITimelineDirector> PlaySound(Ref<AudioEventData> sound, const std::string& clip, const std::string& wrap) {
  // The clip names its sound only as tone, an exposed reference which the binder resolves to the
  // AudioEventData in this template. The definitions and loop mode of `sound` are put into that
  // one before Play, so that the first frame already finds them.
  const Ref<TimelineDirector> director =
      Build(R"({"components": [{"is": "TimelineDirector", "wrapMode": ")" + wrap + R"(", "timelineBinder": {
          "exposedReferences": {"tone": {"is": "AudioEventData"}},
          "timelineAsset": {"duration": 1, "tracks": [{"is": "PlayAudioEventTrack", "clips": [
            {"is": "PlayExposedAudioEventClip", "exposedAudioEvent": "tone", )" +
            clip + "}]}]}}}]}")
          ->GetComponent<TimelineDirector>();
  const auto tone = director->GetTimelineBinder()->GetReferenceValue(GetExposedId("tone")).As<AudioEventData>();
  tone->AudioDefinitions = sound->AudioDefinitions;
  tone->LoopMode = sound->LoopMode;
  // Sets the length of the silences below: a sound that is told to stop takes 0.2 s to fade.
  tone->FadeInOut.FadeOutTime = {0.2f, 0.2f};
  director->GetPlayer()->Play();
  return director->GetPlayer();
}

TEST("a steady sound is silent while its director's object is put away, and then goes on") {
  AudioStage audio;
  const Ref<SceneObject> cupboard = SceneObject::Create("Cupboard");
  const auto player = PlaySound(AudioStage::Define({0.5f}), R"("for": 1, "isTrigger": false)", "Loop");
  Scene::FindComponents<TimelineDirector>().First()->GetTransform()->SetParent(cupboard->GetTransform());
  CHECK(audio.Run(0.1) == Near{0.5});
  cupboard->SetActive(false);
  audio.Run(0.3);
  CHECK(audio.Run(0.1) == Near{0});
  cupboard->SetActive(true);
  CHECK(audio.Run(0.1) == Near{0.5});
  player->Dispose();
}

TEST("a trigger sounds once in each pass, never from a still timeline, and stops with it only when told to") {
  AudioStage audio;
  const Ref<AudioEventData> beep = AudioStage::Define({0.5f}, 0.3);
  const Shared<ITimelineDirector> player = PlaySound(beep, R"("for": 0.6)", "Loop");
  CHECK(audio.Run(0.1) == Near{0.5});
  // The beep lasts 0.3 s, so it is over at 0.5 although its clip runs to 0.6. The run after this
  // ends at 1.1, early in the second pass, which beeps again.
  CHECK(audio.Run(0.4) == Near{0});
  CHECK(audio.Run(0.6) == Near{0.5});
  player->Stop();
  CHECK(audio.Run(0.1) == Near{0.5});
  CHECK(audio.Run(0.2) == Near{0});
  // Time 0 lies in the clip, but showing it without a play must make no sound.
  player->Evaluate(0);
  CHECK(audio.Run(0.1) == Near{0});
  player->Dispose();
  CHECK(AudioManager::GetNumberOfAcquiredInstances() == 0);

  // Nobody would ever stop a loop.
  const Ref<AudioEventData> hum = AudioStage::Define({0.5f});
  hum->LoopMode = ELoopMode::LoopSingle;
  const auto humming = PlaySound(hum, R"("for": 0.2)", "None");
  // The clip ended at 0.2, yet the loop goes on; it falls silent once the timeline of one second
  // is over.
  CHECK(audio.Run(1) == Near{0.5});
  audio.Run(1.5);
  CHECK(audio.Run(0.2) == Near{0});
  humming->Dispose();

  const auto stopping = PlaySound(AudioStage::Define({0.5f}), R"("stopWithTimeline": true)", "None");
  CHECK(audio.Run(0.1) == Near{0.5});
  stopping->Stop();
  CHECK(audio.Run(0.3) == Near{0});
}

TEST("a lasting sound swells with its clip, rests while the timeline does, and fades when the clip is left") {
  AudioStage audio;
  const auto player = PlaySound(AudioStage::Define({0.5f}), R"("isTrigger": false, "for": 0.6, "easeIn": 0.4)", "None");
  CHECK(audio.Run(0.22) == Near{0.25, 0.04});
  CHECK(audio.Run(0.25) == Near{0.5});
  player->Pause();
  CHECK(audio.Run(0.2) == Near{0});
  player->Play();
  CHECK(audio.Run(0.1) == Near{0.5});
  // About 0.7 s into the timeline the clip has been left for some 0.1 s of its 0.2 s fade, so the
  // level is roughly half.
  CHECK(audio.Run(0.15) == Near{0.25, 0.15});
  CHECK(audio.Run(0.2) == Near{0});
}

}  // namespace Corvane::World::TrackTests
