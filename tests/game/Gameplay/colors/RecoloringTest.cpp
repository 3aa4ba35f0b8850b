#include "engine/assets/Assets.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/colors/RecolorableMaterialUtils.h"
#include "game/Gameplay/colors/RendererColorManipulationComponent.h"
#include "game/Gameplay/colors/Tinting.h"
#include "tests/support/Pictures.h"
#include "tests/support/Templates.h"

namespace Corvane::World::RecoloringTest {

using namespace Testing;

TEST("a grey picture shows its variation, the first for an unknown one, and keeps what else its block holds") {
  AddSmallCamera();
  const auto set = Assets::Load<ColorVariationSet>("catalogs/colors/hair");
  const Shared<ColorVariation> first = set->GetVariations()[0], ginger = set->GetVariations()[4];
  const Ref<SpriteRenderer> hair = AddSprite(MakeSprite(MakeTexture({{Color::FromBytes(0xA0, 0xA0, 0xA0)}})));
  PropertyBlock block;
  block.SetFloat("_Other", 3);
  hair->SetPropertyBlock(block);
  const auto colors = hair->GetOwner()->AddComponent<RendererColorManipulationComponent>();
  colors->SetColorVariationSet(set);

  colors->ApplyColorVariation(ginger->GetGuid());
  colors->ApplyColorVariationIndex(set->GetVariations().Count());
  CHECK(ShadeAt(0, 0) == ginger->GetDisplayColor());
  colors->ApplyColorVariation(Guid::FromName("unknown"));
  CHECK(ShadeAt(0, 0) == first->GetDisplayColor());
  CHECK(hair->GetPropertyBlock().GetFloat("_Other") == 3);

  CHECK(set->GetClosestVariationToColor({Color(0.9f, 0.4f, 0.1f, 0), Color::White}) == ginger);
  CHECK(ColorVariationUtils::ComputeVariationV(99, set->GetLookupTexture()) == doctest::Approx(0.95));
}

TEST("a pair colours the ends of the particles' gradient, and a tint leaves the sprite's own colour alone") {
  AddSmallCamera();
  const Ref<SceneObject> smoke = Build(R"({"components": [
      {"is": "ParticleSystem", "colorOverLifetime": {"colors": [[0, "#FFFFFF"], [0.5, "#00FF00"], [1, "#FFFFFF"]]}},
      {"is": "MapColorPairToParticleSystem", "mappingMode": "AsColorOverLifetimeModuleGradient"}]})");
  smoke->GetComponent<MapColorPairToParticleSystem>()->SetColorData({Color(1, 0, 0), Color(0, 0, 1)}, {});
  const Gradient& gradient = smoke->GetComponent<ParticleSystem>()->GetColorOverLifetime();
  CHECK((gradient.Evaluate(0).R == 1 && gradient.Evaluate(0).G == 0 && gradient.Evaluate(0.5f).G == 1 &&
         gradient.Evaluate(1).R == 0));

  AddSquare(Color(1, 1, 0))->GetOwner()->AddComponent<SpriteRendererHelper>()->SetColor(Color(0, 1, 1));
  CHECK(ShadeAt(0, 0) == Color(0, 1, 0));
}

}  // namespace Corvane::World::RecoloringTest
