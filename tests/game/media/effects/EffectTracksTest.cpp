/*
 * Builds small scenes and timelines from JSON text, plays them or jumps to a time, and reads the
 * result from the scene's components. Shared fragments supply the objects, and a helper wraps
 * clips into a single track. Expected values follow from clip times, so a changed rate, lifetime
 * or length in a fragment changes the numbers in the tests that use it. Many tests also end the
 * playback and check that the scene is as it was before.
 */
#include "engine/graphics/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/TrailRenderer.h"
#include "game/media/effects/AttachedVfxPlayer.h"
#include "game/media/materials/TimelineShaderComponent.h"
#include "game/media/timeline/tracks/PropertyTweenTracks.h"
#include "game/media/timeline/tracks/TextValueTrack.h"
#include "game/media/timeline/tracks/TweenValueTrack.h"
#include "tests/game/media/timeline/TimelineStage.h"

namespace Corvane::World::EffectTrackTests {

using namespace Testing;

// Emission starts with a particle at time 0 and adds one every 0.1 s. None dies within the first 5
// s, so the count tells how long the system has emitted. It stays idle until something plays it.
const std::string Sparks =
    R"({"is": "ParticleSystem", "playOnEnable": false, "loops": true, "rate": 10, "lifetime": 5})";
// Built from Sparks, which must stay defined above: globals of one file are initialised in the
// order of their definition. The text is a list without its brackets, so that a test can append
// further objects.
const std::string Things = R"(
    {"name": "Toy", "at": [1, 2], "components": [{"is": "SpriteRenderer"}, {"is": "Camera", "enabled": false}]},
    {"name": "Card", "at": [0, 40], "size": [100, 50], "components": [{"is": "CanvasGroup"}, {"is": "Label"}]},
    {"name": "Trail", "components": [{"is": "TrailRenderer", "time": 0.2}]},
    {"name": "Sparks", "components": [)" +
                           Sparks + "]}";

// Gives a `tracks` property without outer braces, to be joined with others such as `duration`. The
// doubled braces are literal ones for Format. With `more` empty a comma is left before the closing
// brace, which the reader of the timeline has to accept.
std::string OneTrack(std::string_view kind, std::string_view target, std::string_view clips,
                     std::string_view more = "") {
  return Format(R"("tracks": [{{"is": "{0}", "target": "{1}", "clips": [{2}], {3}}}])", kind, target, clips, more);
}

template <class T>
Ref<T> Part(const TimelineStage& stage, std::string_view name) {
  return stage.Find(name)->RequireComponent<T>();
}

TEST("tweens of one property start from what earlier clips left, also after a jump, and are undone") {
  const auto size = [](const TimelineStage& stage) { return Part<Camera>(stage, "Toy")->GetOrthographicSize(); };
  const auto alpha = [](const TimelineStage& stage) { return Part<CanvasGroup>(stage, "Card")->GetAlpha(); };
  const auto red = [](const TimelineStage& stage) { return Part<SpriteRenderer>(stage, "Toy")->GetColor().R; };
  const auto sum = [](const TimelineStage& stage) {
    const Vector2 place = stage.Find("Card").As<RectTransform>()->GetAnchoredPosition();
    return place.x + place.y;
  };
  // The second clip gives no start value. It follows the first, so at 2.5 s it is halfway from the
  // 8 left there to its own 3, which is 5.5, even though the jump never showed the first clip. At
  // 0.5 s, before either clip, the first one's starting 5 already holds.
  const char* zoom = R"({"at": 1, "fromSource": 1, "fromValue": 5, "toSource": 1, "toValue": 8},
                        {"toSource": 1, "toValue": 3})";
  // The remaining rows pin the curves. An alpha interpolation of 1.5 stops at the target 0.4,
  // while the position overshoots to x = 15 and, with y left at 40, gives 55. The colour follows
  // its curve only when the type is Custom: otherwise a quarter of the time gives 0.25, whatever
  // the curve says.
  const struct {
    const char *Track, *Target, *Clips;
    double Time;
    float (*Read)(const TimelineStage&);
    float Expected;
  } cases[] = {
      {"CameraOrthographicSizeTweenTrack", "#Toy", zoom, 2.5, size, 5.5},
      {"CameraOrthographicSizeTweenTrack", "#Toy", zoom, 0.5, size, 5},
      {"CanvasGroupAlphaTweenTrack", "#Card", R"({"toSource": 1, "toAlpha": 0.4, "interpolation": 1.5})", 0.5, alpha,
       0.4f},
      {"RectTransformAnchoredPositionTweenTrack", "#Card",
       R"({"toSource": "AbsoluteValue", "toAnchoredPosition": [10, 0], "interpolateY": false, "xInterpolation": 1.5})",
       0.5, sum, 55},
      {"SpriteRendererColorTweenTrack", "#Toy", R"({"from": "#000000", "curve": 1})", 0.25, red, 0.25},
      {"SpriteRendererColorTweenTrack", "#Toy", R"({"from": "#000000", "curve": 0.8, "tweenCurveType": "Custom"})",
       0.25, red, 0.8f},
  };
  for (const auto& row : cases) {
    CAPTURE(std::string(row.Clips));
    TimelineStage stage(OneTrack(row.Track, row.Target, row.Clips), "", Things);
    // Read before the first Show, since the value must come back exactly once the player is
    // destroyed.
    const float before = row.Read(stage);
    stage.Show(row.Time);
    CHECK(row.Read(stage) == doctest::Approx(row.Expected));
    stage.Director->DestroyPlayer();
    CHECK(row.Read(stage) == before);
  }
}

TEST("a text clip writes once, and a value clip tells its listener only while it lasts") {
  TimelineStage stage(R"("duration": 2, "tracks": [
      {"is": "TextValueTrack", "target": "#Card", "clips": [{"text": "3"}, {"text": "2"}]},
      {"is": "TweenValueTrack", "name": "Value", "clips": [{"at": 0.5, "for": 0.4, "interpolationCurve": 1.5}]}])",
                      "", Things);
  const auto value = MakeAsset<FloatTweenTrack>();
  // No blend between 10 and 20 gives -1, so it stands for a listener that has not been called.
  float heard = -1;
  value->SetStartValue(10);
  value->SetFinalValue(20);
  value->SetUpdateDelegate([&](float now) { heard = now; });
  // The binding is found by the track's name, and is refreshed before playback starts.
  stage.Director->SetTrackBinding("Value", value);
  stage.Director->RefreshBindings();
  const Ref<Label> label = Part<Label>(stage, "Card");

  stage.Player->Play();
  Wait(0.3f);
  CHECK(label->GetText() == "3");
  CHECK(heard == -1);
  // Overwrites the label in the middle of the first clip. A clip that wrote on every frame would
  // bring "3" back before the next check.
  label->SetText("mine");
  Wait(0.4f);
  CHECK(label->GetText() == "mine");
  CHECK(heard == 25);
  Wait(0.5f);
  CHECK(label->GetText() == "2");
}

TEST("each loop clip sends the timeline back as often as it says") {
  TimelineStage stage(
      OneTrack("LoopTrack", "#", R"({"at": 0.2, "for": 0.3, "repeat": 2}, {"at": 0.7, "for": 0.2, "repeat": 1},
                                                    {"at": 1, "for": 0.2})"));
  std::string jumps;
  stage.Player->Play();
  // Ends with the first entry in the diary; the 400 frames only keep a timeline that never
  // completes from hanging the test.
  for (int i = 0; i < 400 && stage.Diary.empty(); ++i) {
    const double before = stage.Player->GetTime();
    Step(1);
    const double now = stage.Player->GetTime();
    // A time that falls is a jump back. A fall to 0 is left out, as that is a reset and not a
    // loop.
    if (now < before && now > 0) jumps += Format("{0:0.#} ", now);
  }
  // The first clip sends the time from 0.5 back to 0.2 twice, the second from 0.9 to 0.7 once, and
  // the third has no `repeat` and lets it pass. Rounding to one decimal hides the part of a frame
  // by which a jump is late.
  CHECK(jumps == "0.2 0.2 0.7 ");
  CHECK(stage.Diary.starts_with("Completed"));
}

TEST("a sequence clip stretches another director's timeline over itself, backwards too") {
  // The inner timeline lasts 8 s and moves Toy from 0 to 4. Squeezed into a clip of one second, it
  // moves at 4 units a second.
  const std::string walk = R"({"timelineAsset": {"tracks": [{"is": "TransformTweenTrack", "target": "#Toy",
                               "clips": [{"for": 8, "position": {"from": [0, 0], "to": [4, 0]}}]}]}})";
  // Both kinds take the same inner timeline but name its property differently, so each text ends
  // where the value is to follow.
  const std::pair<const char*, const char*> kinds[] = {
      {"SequenceTrack", R"("is": "PlayableDirector", "timeline": )"},
      {"TimelineDirectorSequenceTrack", R"("is": "TimelineDirector", "timelineBinder": )"}};
  for (const auto& kind : kinds) {
    CAPTURE(std::string(kind.first));
    TimelineStage stage(OneTrack(kind.first, "#Inner", R"({"for": 1}, {"for": 2, "playBackwards": true})"), "",
                        R"({"name": "Toy"}, {"name": "Inner", "components": [{)" + (kind.second + walk) + "}]}");
    stage.Player->Play();
    Wait(0.5f);
    CHECK(stage.X() == doctest::Approx(4 * stage.Player->GetTime()));
    Wait(1);
    // At 1.5 s the backward clip, which runs from 1 to 3 s, is a quarter through, so Toy has come
    // back from 4 to 3. The tolerance covers the frame or so by which the waits are off.
    CHECK(stage.X() == doctest::Approx(3).epsilon(0.03));

    stage.Player->Pause();
    const float paused = stage.X();
    Wait(0.5f);
    // Pausing the outer player must hold the inner timeline too, or Toy would drift on.
    CHECK(stage.X() == paused);
  }
}

TEST("a particle clip shows the same particles at the same time, and none outside it") {
  TimelineStage stage(R"("duration": 3, )" + OneTrack("ParticleTrack", "#Sparks", R"({"for": 2})"), "", Things);
  const auto sparks = Part<ParticleSystem>(stage, "Sparks");
  stage.Player->Play();
  Wait(0.55f);
  const double time = stage.Player->GetTime();
  const Vector3 reach = sparks->GetBounds().GetMax();
  // Six particles: those born at 0, 0.1, 0.2, 0.3, 0.4 and 0.5 s.
  CHECK(sparks->GetParticleCount() == 6);

  // Plays on to about 1.55 s, so the jump goes backwards and has to bring back an earlier state
  // with fewer particles. The matching bounds show that they are in the same places, not just as
  // many.
  Wait(1);
  stage.Player->SetTime(time);
  Step(1);
  CHECK(sparks->GetParticleCount() == 6);
  CHECK(glm::distance(sparks->GetBounds().GetMax(), reach) < 0.001f);

  // Passes the end of the clip at 2 s. The particles would live for 5 s, so they have to be
  // removed.
  Wait(1.6f);
  CHECK(sparks->GetParticleCount() == 0);
}

TEST("a particle marker stops the emission, also inside a nested timeline") {
  // The marker at 0.45 s comes after the particles of 0, 0.1, 0.2, 0.3 and 0.4 s. Stopping the
  // emission leaves those five alive; clearing leaves none.
  const std::pair<const char*, int> behaviours[] = {{"StopEmitting", 5}, {"StopEmittingAndClear", 0}};
  for (const auto& [behaviour, left] : behaviours) {
    const std::string track = OneTrack(
        "ParticleTrack", "#Sparks", R"({"for": 2})",
        Format(R"("markers": [{{"is": "ParticleEvent", "at": 0.45, "eventAction": "Stop", "stopBehaviour": "{0}"}}])",
               behaviour));
    TimelineStage direct(track, "", Things);
    TimelineStage nested(OneTrack("TimelineDirectorSequenceTrack", "#Inner", R"({"for": 2})"), "",
                         Things + R"(, {"name": "Inner", "components": [
                           {"is": "TimelineDirector", "timelineBinder": {"timelineAsset": {)" +
                             track + "}}}]}");
    direct.Player->Play();
    nested.Player->Play();
    Wait(0.35f);
    // Shows that the nested system really was emitting before the marker, so that a count of 0
    // later is not due to a track that never ran.
    CHECK(Part<ParticleSystem>(nested, "Sparks")->GetParticleCount() == 4);
    Wait(1);
    CHECK(Part<ParticleSystem>(direct, "Sparks")->GetParticleCount() == left);
    CHECK(Part<ParticleSystem>(nested, "Sparks")->GetParticleCount() == left);
  }
}

TEST("attached particles follow their object and outlast it; only a template's copy is destroyed") {
  for (const bool isTemplate : {false, true}) {
    const std::string track = OneTrack("AttachedParticleTrack", "#Toy",
                                       R"({"particleReference": "sparks", "offset": [0, 1], "parent": "#Trail"})");
    // A template is copied under the `parent`, Trail, while a reference into the scene uses Sparks
    // itself. The search further down therefore starts from a different object in each case.
    const std::string source = isTemplate ? R"({"is": "Template", "components": [)" + Sparks + "]}" : R"("#Sparks")";
    // Closes the object around the tracks and leaves `exposedReferences` open, so the text that
    // follows it in the stage has to close that one.
    TimelineStage stage(R"("duration": 2, )" + track + R"(}, "exposedReferences": {"sparks": )" + source, "", Things);
    stage.Player->Play();
    Wait(0.25f);
    const auto sparks = stage.Find(isTemplate ? "Trail" : "Sparks")->GetComponentInChildren<ParticleSystem>();
    REQUIRE(sparks);
    stage.Toy->SetPosition({4, 0, 0});
    // Lets the particles follow Toy to its new place before it is destroyed; they then stay at (4,
    // 0, 0) plus the offset (0, 1).
    Step(1);
    Destroy(stage.Toy->GetOwner());
    Wait(0.3f);
    CHECK(sparks->GetTransform()->GetPosition() == Vector3(4, 1, 0));
    // Emission went on after Toy was gone: about 0.57 s have passed, which makes six particles.
    CHECK(sparks->GetParticleCount() == 6);

    Wait(0.6f);
    // The clip is over. The copy is destroyed, so its Ref tests false; the scene's own system
    // still exists, but is empty.
    CHECK((isTemplate ? !sparks : sparks->GetParticleCount() == 0));
  }
}

TEST("emission is on inside a clip only, and as before afterwards") {
  // The first track has no clips, so the emission of Sparks stays off for as long as the timeline
  // plays.
  TimelineStage stage(R"("duration": 2, "tracks": [
      {"is": "ParticleSystemEmissionActivationTrack", "target": "#Sparks"},
      {"is": "TrailRendererEmissionActivationTrack", "target": "#Trail", "clips": [{"for": 0.5}]},
      {"is": "TransformTweenTrack", "target": "#Trail", "clips": [{"for": 2, "position": {"to": [20, 0]}}]}])",
                      "", Things);
  const auto trail = Part<TrailRenderer>(stage, "Trail");
  stage.Player->Play();
  Wait(0.4f);
  // Trail moves 20 units in 2 s, and its points live for 0.2 s: 10 * 0.2 makes a streak of 2.
  CHECK(trail->GetBounds().GetSize().x == doctest::Approx(2).epsilon(0.1));
  CHECK(!Part<ParticleSystem>(stage, "Sparks")->GetEmissionEnabled());
  Wait(0.4f);
  // The clip ended at 0.5 s and the last points died at 0.7 s, although the object is still
  // moving.
  CHECK(trail->GetPointCount() == 0);

  stage.Player->Stop();
  CHECK(trail->IsEmitting());
  CHECK(Part<ParticleSystem>(stage, "Sparks")->GetEmissionEnabled());
}

// Emits for 0.3 s and its particles live for 0.2 s, so an effect left alone is over after 0.5 s.
const std::string Puff = R"({"name": "Puff", "components": [
    {"is": "ParticleSystem", "playOnEnable": false, "duration": 0.3, "rate": 20, "lifetime": 0.2}]})";

TEST("markers borrow a pooled effect, once however often the timeline has started") {
  TimelineStage stage(
      R"("duration": 2, )" + OneTrack("AttachedVfxTrack", "#Toy", "", R"("postPlayback": "VfxStop", "markers": [
                          {"is": "AttachedVfxEvent", "at": 0}, {"is": "AttachedVfxEvent", "at": 0.1},
                          {"is": "AttachedVfxEvent", "at": 1}, {"is": "AttachedVfxEvent", "at": 1.1, "eventAction": "Stop"}])"),
      "", Puff + R"(, {"name": "Toy", "components": [{"is": "AttachedVfxParent", "prefab": "#Puff"}]})");
  std::string told;
  const auto bus = AttachedVfxEventBus::Instance();
  const Connection played =
      bus->OnAttachedVfxPlayed.Add([&](auto effect) { told += effect->GetParent() == stage.Toy ? "+" : "?"; });
  const Connection stopped = bus->OnAttachedVfxStopped.Add([&](auto) { told += "-"; });

  stage.Player->Play();
  // Two frames reach the marker at 0 but not the one at 0.1.
  Step(2);
  stage.Player->Stop();
  CHECK(std::exchange(told, "") == "+-");

  stage.Player->PlayFromStart();
  Wait(0.3f);
  // The marker at 0.1 s finds the effect still playing, so it ends that one before it starts
  // again. A marker fired twice after the restart would add further signs.
  CHECK(told == "+-+");
  Wait(0.6f);
  // Started at 0.1 s, the effect ran out by itself at about 0.6 s and was told as stopped.
  CHECK(told == "+-+-");
  Wait(0.25f);
  // The marker at 1 s starts it, and the Stop marker at 1.1 s ends it before its half second is
  // over.
  CHECK(told == "+-+-+-");
  // One instance served all the starts, as it was given back each time before the next was
  // borrowed.
  CHECK(AttachedVfxPools::Instance()->GetOrAddPool(stage.Find("Puff")->GetOwner())->GetCountAll() == 1);
}

TEST("a player whose effect has gone back leaves it to the next, and a pool outlives its effects") {
  const Ref<SceneObject> puff = MakeTemplate(Puff)->GetRoot();
  const Ref<SceneObject> holder = SceneObject::Create("Holder");
  const AttachedVfxPlayer first(puff, holder->GetTransform());
  // A copy holds the same effect as its original, so it too must notice when that effect has gone
  // back to the pool.
  const AttachedVfxPlayer copy = first;
  const Ref<AttachedVfx> effect = first.GetAttachedVfx();
  first.Play();
  Wait(1);
  // The effect ran out after about 0.5 s; having no parent shows that it was given back.
  CHECK(!effect->GetParent());

  const AttachedVfxPlayer second(puff, holder->GetTransform());
  CHECK(second.GetAttachedVfx() == effect);
  // The copy's effect now belongs to `second`. A Stop that went by the instance alone would take
  // it away from its new user.
  copy.Stop();
  CHECK(effect->GetParent() == holder->GetTransform());

  DestroyNow(holder);
  // The effect was destroyed together with its holder. Stop has to bear that, and the pool must no
  // longer count the lost effect.
  second.Stop();
  const auto pool = AttachedVfxPools::Instance()->GetOrAddPool(puff);
  CHECK(pool->GetCountAll() == 0);
  AttachedVfxPools::Instance()->PrewarmPool(pool, 1);
  // The pool can be filled again after its loss, and hands out an effect without a parent, which
  // is cleaned up here.
  Destroy(AttachedVfxPlayer::GetAttachedVfxFromPool(nullptr, pool)->GetOwner());

  CHECK_THROWS_AS(AttachedVfxPlayer(nullptr, nullptr), ArgumentNullError);
  // An object without an effect on it is refused, with a different error from the one for null.
  CHECK_THROWS_AS(AttachedVfxPlayer(MakeTemplate(R"({"name": "Bare"})")->GetRoot(), nullptr), ArgumentError);
}

const std::string Shaded = R"({"name": "Toy", "components": [
    {"is": "SpriteRenderer", "material": {"is": "Material", "values": [{"name": "_Glow", "number": 0.2}]}},
    {"is": "TimelineRendererShaderComponent", "targetRenderer": "#"}]})";

TEST("a shader clip animates a material of the renderer's own, never the shared one") {
  for (const bool hasOwn : {false, true}) {
    TimelineStage stage(R"("duration": 4, )" + OneTrack("ShaderPropertyTrack", "#Toy", R"(
        {"trackShaderPropertyName": "_Glow", "trackShaderPropertyType": "Float", "trackFloat": 1, "keywordsToAppend": ["SHINE"]},
        {"trackShaderPropertyName": "_MainTex", "trackShaderPropertyType": "Texture", "defaultValueType": "None",
         "fromTrackTextureOffset": [2, 0], "trackTextureOffset": [4, 0]})"),
                        "", Shaded);
    const auto renderer = Part<SpriteRenderer>(stage, "Toy");
    // GetMaterial gives the renderer a material of its own, so the shared one is fetched first and
    // `own` is asked for only in the case that wants it.
    const Ref<Material> shared = renderer->GetSharedMaterial(), own = hasOwn ? renderer->GetMaterial() : nullptr;

    stage.Show(0.5);
    // Halfway from the material's 0.2 to the track's 1.
    CHECK(renderer->GetMaterial()->GetFloat("_Glow") == doctest::Approx(0.6));
    CHECK(renderer->GetMaterial()->IsKeywordEnabled("SHINE"));
    stage.Show(1.5);
    // The vector holds the scale in its first two parts and the offset in the others; the offset
    // is halfway from 2 to 4.
    CHECK(renderer->GetMaterial()->GetVector("_MainTex_ST") == Vector4(1, 1, 3, 0));
    CHECK(!renderer->GetMaterial()->IsKeywordEnabled("SHINE"));
    stage.Show(3);
    CHECK(renderer->GetMaterial()->GetFloat("_Glow") == 0.2f);

    // Goes back into the first clip, so that there is a change to undo when the player and the
    // component are destroyed.
    stage.Show(0.5);
    stage.Director->DestroyPlayer();
    DestroyNow(Part<TimelineShaderComponent>(stage, "Toy"));
    // A material that was made only for the animation must go, while one that the renderer already
    // had stays and gets its 0.2 back.
    CHECK(renderer->HasOwnMaterial() == hasOwn);
    CHECK((hasOwn ? own : shared)->GetFloat("_Glow") == 0.2f);
    CHECK(!shared->Has("_MainTex_ST"));
  }
}

TEST("of two appended materials, each goes with its own clip") {
  const Ref<SceneObject> toy = Instantiate(MakeTemplate(R"({"components": [
      {"is": "SpriteRenderer"},
      {"is": "TimelineDirector", "playOnAwake": true, "timelineBinder": {
        "timelineAsset": {"duration": 2, "tracks": [{"is": "PlayableTrack", "clips": [
          {"is": "MaterialAppendAsset", "for": 0.6},
          {"is": "MaterialAppendAsset", "at": 0.3, "for": 0.7, "materialToAppend": "second"}]}]},
        "exposedReferences": {"renderer": "#", "material": {"is": "Material"},
                              "second": {"is": "Material", "blendMode": "Add"}}}}]})"));
  // Held by reference, so the checks see the list as it is at that moment.
  const auto& materials = toy->GetComponent<SpriteRenderer>()->GetAppendedMaterials();
  Wait(0.45f);
  CHECK(materials.size() == 2);
  Wait(0.35f);
  // At about 0.8 s the first clip, which ended at 0.6, has taken out its own material; the Add one
  // stays until its clip ends at 1 s.
  REQUIRE(materials.size() == 1);
  CHECK(materials[0]->GetBlendMode() == BlendMode::Add);
  Wait(0.4f);
  CHECK(materials.empty());
}

TEST("a swapped material is put back at a pause and at the end, also a renderer's own") {
  const Ref<SceneObject> toy = Instantiate(MakeTemplate(R"({"components": [
      {"is": "SpriteRenderer", "material": {"is": "Material"}},
      {"is": "TimelineDirector", "timelineBinder": {
        "timelineAsset": {"duration": 2, "tracks": [{"is": "PlayableTrack", "clips": [{"is": "ChangeMaterialAsset"}]}]},
        "exposedReferences": {"target": "#", "newMaterial": {"is": "Material", "blendMode": "Add"}}}}]})"));
  const Ref<SpriteRenderer> renderer = toy->GetComponent<SpriteRenderer>();
  // Asks HasOwnMaterial first, because GetMaterial would itself create a material and so change
  // what is being tested.
  const auto drawn = [&] {
    return renderer->HasOwnMaterial() ? renderer->GetMaterial() : renderer->GetSharedMaterial();
  };
  SUBCASE("shared") {}
  // Called only for its effect: from here on the renderer has a material of its own.
  SUBCASE("own") { renderer->GetMaterial(); }
  const Ref<Material> original = drawn();

  const Shared<ITimelineDirector> player = toy->GetComponent<TimelineDirector>()->GetPlayer();
  player->PlayFromStart();
  Wait(0.3f);
  CHECK(drawn()->GetBlendMode() == BlendMode::Add);
  player->Pause();
  CHECK(drawn() == original);
  player->Play();
  Step();
  CHECK(drawn()->GetBlendMode() == BlendMode::Add);
  Wait(1);
  CHECK(drawn() == original);
  // The swap may set the renderer's own material aside, but must not destroy it.
  CHECK(original);
}

TEST("additive tracks build on an animator's pose without piling up, and leave it as it was") {
  // Runs on the spot and returns the row of the subcase that is active. The test starts over for
  // each subcase, so the rest of the code is shared.
  const auto [track, expected] = [] {
    std::pair<std::string, float> row;
    SUBCASE("additive") {
      // The animator holds x at 10 and the clip adds 2.
      row = {R"({"is": "AdditiveAnimationTrack", "target": "#", "clips": [{"is": "AnimationClipOverride"}]})", 12};
    }
    SUBCASE("layered") {
      // The outer layer replaces the animator's 10 with 5, and the inner one adds 2 to that.
      row = {R"({"is": "LayeredAdditiveAnimationTrack", "target": "#", "clips": [{"for": 1, "curves": {"Toy:at.x": 5}}],
                 "tracks": [{"is": "LayeredAdditiveAnimationTrack", "clips": [{"is": "AnimationClipOverride"}]}]})",
             7};
    }
    SUBCASE("a plain track, for comparison") {
      row = {R"({"is": "AnimationTrack", "target": "#", "clips": [{"is": "AnimationClipOverride"}]})", 2};
    }
    return row;
  }();
  const Ref<SceneObject> doll = Instantiate(MakeTemplate(R"({"children": [{"name": "Toy"}], "components": [
      {"is": "Animator", "controller": {"is": "AnimatorController", "layers": [{"states": [
        {"name": "Stand", "clip": {"is": "AnimatorClip", "length": 1, "curves": {"Toy:at.x": 10}}}]}]}},
      {"is": "TimelineDirector", "playOnAwake": true, "timelineBinder": {"timelineAsset": {"tracks": [)" +
                                                         track + R"(]},
        "exposedReferences": {"clip": {"is": "AnimationClip", "curves": {"Toy:at.x": 2}}}}}]})"));
  const Ref<Transform> toy = doll->GetTransform()->Find("Toy");
  Wait(0.5f);
  // About thirty frames have been evaluated; adding 2 to the result of the frame before would have
  // gone far beyond the expected value.
  CHECK(toy->GetLocalPosition().x == expected);
  Wait(1);
  CHECK(toy->GetLocalPosition().x == 10);
}

}  // namespace Corvane::World::EffectTrackTests
