/*
 * Checks timelines from their JSON to what they do to a scene. Most tests put a timeline into the
 * same small tree: a looping director and a diary on Root, and a Toy below it. Playing or
 * evaluating the director then moves the Toy or calls the diary, and the result is read from
 * there. The remaining tests cover how long a playing graph lives and which content is refused
 * when a template is made.
 */
#include "engine/core/Format.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/timeline/PlayableDirector.h"
#include "tests/support/BakedContent.h"
#include "tests/support/Ears.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace TimelineTests {

using namespace Engine;
using namespace Testing;

// Stands in for game code that a timeline calls. Each call adds to one string, so a single
// comparison shows which calls came, how often and in what order.
class SignalDiary : public Component {
 public:
  std::string Written;

  void Write(const std::string& text) { Written += text; }
  void Fail() { throw InvalidOperationError("broken toy"); }

  FIELDS(Component)
};

// Content can call by name only what is listed here.
REGISTER(SignalDiary, &SignalDiary::Write, &SignalDiary::Fail)

/// `timeline` and `beside` are the insides of the timeline and of what holds it.
std::string WithDirector(const std::string& timeline, const std::string& beside = "") {
  // Root has no place of its own, so the Toy's world position equals its local one. It rests at
  // (1, 2), which is what the animation tests expect wherever no clip has a say.
  return R"({"name": "Root", "components": [{"is": "SignalDiary"}, {"is": "PlayableDirector", "wrapMode": "Loop",
      "timeline": {"timelineAsset": {)" +
         timeline + "}, " + beside +
         R"(}}], "children": [{"name": "Toy", "at": [1, 2], "components": [{"is": "SpriteRenderer"}]}]})";
}

TEST("signals come once in each pass and in order, to the copy that plays; an error ends one call alone") {
  // The markers are deliberately out of order, and three of them lie within 5 ms, so several fall
  // due in one frame and must still be sorted by time. "Late" carries no call itself; the
  // director's "signals" supply it.
  const Ref<Template> made = MakeTemplate(WithDirector(R"("duration": 1, "markers": [
      {"at": 0.505, "name": "Late"},
      {"at": 0, "do": {"call": "Write", "with": "a"}},
      {"at": 0.501, "do": [{"call": "Fail"}, {"call": "Write", "with": "b"}]},
      {"at": 0.7, "isRetroactive": true, "do": {"call": "Write", "with": "R"}},
      {"at": 1, "do": {"call": "Write", "with": "z"}}])",
                                                       R"("signals": {"Late": {"call": "Write", "with": "c"}})"));
  const Ref<SceneObject> idle = Instantiate(made);
  const Ref<SceneObject> root = Instantiate(made);
  const auto director = root->GetComponent<PlayableDirector>();
  std::string& written = root->GetComponent<SignalDiary>()->Written;

  director->Play();
  // One whole pass and the first 0.2 of the next: a, b, c, R, z, and then the "a" at 0 again.
  // "Fail" stands before "b" in the same list and must not keep it from being written.
  Wait(1.2);
  ExpectError("broken toy");
  CHECK(written == "abcRza");
  CHECK(idle->GetComponent<SignalDiary>()->Written == "");

  // The jump from about 0.2 to 0.8 skips the markers at 0.501 and 0.505. Only the retroactive one
  // at 0.7 is made up for.
  director->SetTime(0.8);
  Step(2);
  CHECK(written == "abcRzaR");
  director->Stop();
  director->SetTime(0);
  // Evaluating a stopped director sets the pose but sends no signals, not even for the marker at
  // 0.
  director->Evaluate();
  CHECK(written == "abcRzaR");
}

TEST("animation clips follow one another, blend, extrapolate and lie in layers") {
  // A clip without "at" starts where the one before it ends, and its length comes from its last
  // key: in the third row the first clip ends at 0.5, so at 1 the second is halfway to 6, while x
  // stays at 4. Easing blends with what lies beneath: halfway from 1 to 5 is 3, and in the layered
  // row halfway from 4 to 8 is 6. Two overlapping clips share the overlap, so halfway between 10
  // and 20 is 15.
  const struct {
    const char* Track;
    double Time;
    Vector2 Expected;
  } cases[] = {
      {R"("clips": [{"at": 1, "curves": {"at.x": 5}}])", 0.5, {1, 2}},
      {R"("clips": [{"at": 1, "before": "Hold", "curves": {"at.x": [[0, 5], [1, 9]]}}])", 0.5, {5, 2}},
      {R"("clips": [{"curves": {"at.x": [[0, 0], [0.5, 4]]}}, {"curves": {"at.y": [[0, 0], [1, 6]]}}])", 1, {4, 3}},
      {R"("clips": [{"after": "None", "curves": {"at": 5}}])", 2, {1, 2}},
      {R"("clips": [{"after": "Loop", "curves": {"at.x": "linear"}}])", 2.25, {0.25f, 2}},
      {R"("clips": [{"after": "PingPong", "curves": {"at.x": "linear"}}])", 1.25, {0.75f, 2}},
      {R"("clips": [{"for": 2, "easeIn": 2, "curves": {"at.x": 5}}])", 1, {3, 2}},
      {R"("clips": [{"for": 2, "curves": {"at.x": 10}}, {"at": 1, "for": 2, "curves": {"at.x": 20}}])", 1.5, {15, 2}},
      {R"("clips": [{"easeOut": 0.5, "curves": {"at.x": 5}}, {"curves": {"at.y": 6}}])", 1.5, {1, 6}},
      {R"("clips": [{"curves": {"at": 4}}], "tracks": [{"clips": [{"easeIn": 1, "curves": {"at.y": 8}}]}])",
       0.5,
       {4, 6}},
      {R"("clips": [{"curves": {"at": 4}}], "muted": true)", 0.5, {1, 2}},
  };
  for (const auto& row : cases) {
    INFO(std::string(row.Track));
    // Format turns doubled braces into single ones and leaves those in the inserted track alone.
    // The duration of 3 has room for both times that are evaluated.
    const Ref<SceneObject> root = Build(WithDirector(
        Format(R"("duration": 3, "tracks": [{{"is": "AnimationTrack", "target": "#Toy", {0}}}])", row.Track)));
    const auto director = root->GetComponent<PlayableDirector>();
    // Going to 2.9 first leaves the Toy moved by most tracks. The second evaluation has to start
    // from the authored place again; blending from wherever the Toy stands would add up from call
    // to call.
    for (double time : {2.9, row.Time}) {
      director->SetTime(time);
      director->Evaluate();
    }
    const Vector3 position = root->GetTransform()->Find("Toy")->GetPosition();
    CHECK(position.x == Near{row.Expected.x});
    CHECK(position.y == Near{row.Expected.y});
  }
}

TEST("a curve reaches any number or flag below the bound object, and outlives it") {
  // The target "#" is the director's own object, and the name before the colon leads down from
  // there. Curves yield plain numbers, so a flag is given as 0 and a sorting order as 7.
  const Ref<SceneObject> root = Build(WithDirector(R"("tracks": [{"is": "AnimationTrack", "target": "#", "clips": [
      {"curves": {"Toy:SpriteRenderer.color.a": 0.25, "Toy:SpriteRenderer.sortingOrder": 7, "Toy:turn": 30,
                  "Toy:SpriteRenderer.enabled": 0, "Toy:scale.y": 3}}]}])"));
  root->GetComponent<PlayableDirector>()->Play();
  Step();
  const auto picture = root->GetComponentInChildren<SpriteRenderer>();
  // Only alpha has a curve; the other channels keep their values.
  CHECK(picture->GetColor() == Color::White.WithAlpha(0.25f));
  CHECK(picture->GetSortingOrder() == 7);
  CHECK(!picture->IsActiveAndEnabled());
  CHECK(picture->GetTransform()->GetEulerAngles().z == Near{30});
  CHECK(picture->GetTransform()->GetLocalScale() == Vector3(1, 3, 1));

  // The director plays on while its curves have lost what they write to, and the following steps
  // must cope with that.
  Destroy(picture->GetOwner());
  Step(3);
}

TEST("a graph ends with its timeline, and with an owner that never woke") {
  const Ref<Template> made = MakeTemplate(WithDirector(R"("duration": 1)"));
  // An object that never woke can still be told to play, so its graph must not depend on the
  // object's waking to be cleaned up.
  const auto asleep = InstantiateAsleep(made)->GetComponent<PlayableDirector>();
  const auto awake = Instantiate(made)->GetComponent<PlayableDirector>();
  asleep->Play();
  awake->Play();
  const Ref<PlayableGraph> orphan = asleep->GetGraph();
  DestroyNow(asleep->GetOwner());
  Step();
  CHECK(!orphan);
  CHECK(awake->IsPlaying());

  // Unloading the template takes its timeline away. The director itself lives on but must let go
  // of the graph.
  made->Unload();
  Step();
  CHECK(!awake->GetGraph());
}

TEST("wrong names and forms in a timeline, or in what binds it, are refused with their place") {
  // Wraps one curve path into a whole track, for the rows at the end that differ in nothing else.
  auto animating = [](std::string_view path) {
    return Format(R"("tracks": [{{"is": "AnimationTrack", "target": "#", "clips": [{{"curves": {{"{0}": 1}}}}]}}])",
                  path);
  };
  const struct {
    std::string Timeline;
    const char* Beside;
    const char* Message;
  } cases[] = {
      {R"("tracks": [{"is": "WobbleTrack"}])", "", "tracks[0].is: REGISTER names no class WobbleTrack"},
      {R"("tracks": [{"is": "TweenScaleTrack", "clips": [{"endScales": 2}]}])", "",
       "tracks[0].clips[0].endScales: ScaleTweenClip has no such field in its FIELDS (it has: "},
      {R"("tracks": [{"is": "TweenScaleTrack", "clips": [{"is": "RendererClip"}]}])", "", "takes no RendererClip."},
      {R"("tracks": [{"is": "TweenScaleTrack", "clips": [{"for": 0}]}])", "", "for: A clip must take some time."},
      {R"("tracks": [{"is": "TweenScaleTrack", "clips": [{"easeOut": 0.2}]}])", "", "is eased by its curve"},
      {R"("tracks": [{"is": "TweenScaleTrack", "target": "#Tyo"}])", "", R"(There is no "#Tyo".)"},
      {R"("tracks": [{"is": "GraphicColorTweenTrack", "target": "#Toy"}])", "", R"("#Toy" is no Graphic.)"},
      {R"("tracks": [{"is": "EnableComponentTrack", "target": "#"}])", "", "Cannot use component Engine.Transform"},
      {R"("tracks": [{"is": "TransformTweenTrack", "clips": [{"position": {"to": "Goal"}}]}])", "",
       "exposedReferences.Goal: The timeline needs it."},
      {R"("tracks": [{"is": "TransformTweenTrack", "clips": [{"scale": {"too": 2}}]}])", "", "clips[0].scale.too: "},
      {R"("tracks": [{"is": "PlayAudioEventTrack", "clips": [{"eventData": "sounds/nope"}]}])", "", "sounds/nope"},
      {R"("tracks": [])", R"("bindings": {"Arm": "#Toy"})", "bindings.Arm: The timeline has no such track."},
      {R"("markers": [{"name": "Bow"}])", "", "signals.Bow: The timeline needs it."},
      {R"("markers": [{"do": {"call": "Wirte"}}])", "", R"(no operation Wirte)"},
      {R"("markers": [{"is": "TimelineBookmark", "name": "A"}, {"is": "TimelineBookmark", "name": "A"}])", "",
       R"(Two markers are named "A".)"},
      {animating("Tyo:at.x"), "", R"(There is no "Tyo" below Root.)"},
      {animating("Toy:SpriteRenderer.colour.a"), "", R"(SpriteRenderer has no field "colour".)"},
      {animating("Toy:at.w"), "", "no such axis"},
  };
  for (const auto& row : cases) {
    // The error must come while the template is made, not when the timeline first plays. Only a
    // part of the message is compared, because some go on with a list of all known fields.
    CHECK_THROWS_WITH_AS(MakeTemplate(WithDirector(row.Timeline, row.Beside)), doctest::Contains(row.Message),
                         ContentError);
  }

  // A timeline in its own file cannot tell whether "Hop" exists, as that depends on the object
  // that plays it. The message therefore has to name the toy.
  CHECK_THROWS_WITH(
      BakedContent(
          {{"timelines/hop.json", R"({"is": "TimelineAsset", "markers": [{"do": {"call": "Hop"}}]})"},
           {"toys/frog.json", R"({"components": [{"is": "PlayableDirector", "timeline": "timelines/hop"}]})"}}),
      doctest::Contains("toys/frog.json"));
}

}  // namespace TimelineTests
