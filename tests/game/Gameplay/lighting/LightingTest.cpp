/*
 * Checks light as plain numbers, before any of it is drawn. The first test asks a LightingConfig
 * directly for its colour and lamp share at given times. The second spawns areas into a session
 * and reads back what the LightingManager writes to the global shader array, where an area's slot
 * follows its rank among the areas and the fifth gets none.
 */
#include "engine/core/Format.h"
#include "engine/graphics/Shader.h"
#include "game/Gameplay/lighting/LightingApplicator.h"
#include "game/Gameplay/lighting/LightingArea.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/screens/gameplay/GameplaySessionFactory.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"

namespace LightingTest {

using namespace Testing;

// The distance spans all four components, so a wrong intensity in w fails just as a wrong colour
// does.
bool IsNear(Vector4 one, Vector4 other) { return glm::length(one - other) < 1e-4f; }

// Stands in for a light source: its modifier is read from JSON through FIELDS, so an area can be
// given lamps without a prop.
class Lamp : public Component, public ILightingElement {
 public:
  LightingApplicator& GetLightingApplicator() override { return _applicator; }
  Ref<LightingModifierConfig> GetLightingModifier() const override { return _modifier; }

 private:
  Ref<LightingModifierConfig> _modifier;
  LightingApplicator _applicator;

  FIELDS(Component, _modifier)
};
REGISTER(Lamp)

TEST("light blends between its points, wraps below the first and is white above the last") {
  // The points are listed out of order, and the one at 0.2 leaves out two fields, for which the
  // rows expect an intensity of 1 and a lamp share of 0.
  const auto config = ReadAsset<LightingConfig>(R"({ "is": "LightingConfig", "interpolationProperties": [
    { "NormalizedInterpolationPoint": 0.8, "Color": [0, 0, 1, 1], "Intensity": 0.2, "ModifierMultiplier": 1 },
    { "NormalizedInterpolationPoint": 0.2, "Color": [1, 0, 0, 1] }] })");
  struct Row {
    float Time;
    Vector4 Light;
    float Lamps;
  };
  // Below the first point the blend comes from the last one, taken a whole turn earlier. At 0.1 it
  // runs from -0.2 to 0.2, so red has 0.3 / 0.4 = 0.75 and the intensity is 0.25 * 0.2 + 0.75 * 1
  // = 0.8. A time of -3 gives what 0 would, 0.2 / 0.4 = 0.5.
  for (const Row& row :
       {Row{0.1f, {0.75, 0, 0.25, 0.8}, 0.25}, Row{-3, {0.5, 0, 0.5, 0.6}, 0.5}, Row{0.2f, {1, 0, 0, 1}, 0},
        Row{0.5f, {0.5, 0, 0.5, 0.6}, 0.5}, Row{0.8f, {0, 0, 1, 0.2}, 1}, Row{0.9f, {1, 1, 1, 1}, 0}}) {
    CAPTURE(row.Time);
    // No row expects -1, so a call that leaves the lamp share unwritten fails.
    float lamps = -1;
    CHECK(IsNear(config->GetLightingColor(row.Time, lamps), row.Light));
    CHECK(lamps == doctest::Approx(row.Lamps));
  }

  // One without points goes from dark to bright.
  float lamps = -1;
  const auto empty = ReadAsset<LightingConfig>(R"({ "is": "LightingConfig" })");
  CHECK(IsNear(empty->GetLightingColor(0.25f, lamps), {1, 1, 1, 0.25}));
}

TEST("the first four areas of a session light what names them, with their lamps") {
  TestGame game;
  const auto session = GameplaySessionFactory::New(game.GetFront()->GetAssetLoader(), nullptr);
  const Shared<LightingManager> lighting = session->GetLightingManager();
  List<Ref<LightingArea>> areas;
  for (int i = 0; i < 5; ++i) {
    const Ref<Template> room = MakeTemplate(R"({ "name": "Room", "entry": { "id": "Room" }, "components": [
      { "is": "PropComponent" }, { "is": "OrderableComponent" }, { "is": "SurfaceAttachPointComponent" },
      { "is": "BoxCollider", "size": [2, 2] },
      { "is": "LightingArea", "areaCollider": "#", "lightingConfig": { "is": "LightingConfig", "interpolationProperties": [
        { "NormalizedInterpolationPoint": 0 },
        { "NormalizedInterpolationPoint": 1, "Intensity": 0.5, "ModifierMultiplier": 1 }] } }] })");
    areas.Add(session->GetPropLifeTimeUtils()->Spawn(room->GetRoot())->GetTag<LightingArea>());
    areas[i]->GetTransform()->SetPosition({1.5f * i, 0, 0});
  }
  // 0.8 lies both in area 0 (-1 to 1) and in area 1 (0.5 to 2.5), and the earlier one wins. 6.5
  // lies in the fifth, which doesn't count.
  CHECK(lighting->GetLightingArea(Vector3(0.8f, 0, 0)) == areas[0]);
  CHECK(lighting->GetLightingArea(Vector3(6.5f, 0, 0)) == nullptr);

  const auto entry = [&](int index) {
    lighting->UpdateLightingAreas();
    return Shader::GetGlobals().Find(LightingConstants::LightColorsArray)->Vectors[index];
  };
  const auto lamp = [](std::string_view color, float intensity) {
    return Build(Format(R"({{ "components": [{{ "is": "Lamp", "modifier":
      {{ "is": "LightingModifierConfig", "Color": "{0}", "IntensityOverride": {1} }} }}] }})",
                        color, intensity))
        ->GetComponent<Lamp>();
  };
  const Ref<Lamp> red = lamp("#FF0000", 0.8f);
  areas[2]->AddLightingAreaLightElement(red);
  areas[2]->AddLightingAreaLightElement(lamp("#0000FF", 0.3f));
  CHECK(IsNear(entry(2), {1, 1, 1, 1}));  // by day lamps don't count
  lighting->SetCurrentLightingInterpolation(1);
  // White, red and blue are averaged, (1 + 1 + 0) / 3 for the red channel, while the intensity is
  // the greatest of the area's 0.5 and the lamps' 0.8 and 0.3.
  CHECK(IsNear(entry(2), {2 / 3.0f, 1 / 3.0f, 2 / 3.0f, 0.8f}));
  CHECK(IsNear(entry(4), {1, 1, 1, 1}));

  // One that is switched off keeps its colour, and those behind a removed one move down.
  areas[0]->SetEnabled(false);
  areas[0]->SetLightingMultiplier(0);
  areas[2]->RemoveLightingAreaModifier(red);
  session->GetPropLifeTimeUtils()->Despawn(areas[1]->GetProp());
  CHECK(IsNear(entry(0), {1, 1, 1, 0.5}));
  // Area 2 is now in slot 1 with just the blue lamp: white and blue average to (0.5, 0.5, 1), and
  // the area's 0.5 outweighs the lamp's 0.3.
  CHECK(IsNear(entry(1), {0.5, 0.5, 1, 0.5}));
  CHECK(IsNear(entry(3), {1, 1, 1, 1}));
  CHECK(lighting->GetLightingAreaId(areas[3]) == 2);
  // The fifth area isn't moved up into the slot that has become free.
  CHECK(lighting->GetLightingAreaId(areas[4]) == -1);
}

}  // namespace LightingTest
