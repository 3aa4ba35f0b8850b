/*
 * Moves a slider's marker to the height of the one standing on the surface. A landing locks the
 * slider and switches Update on; Update waits out the delay, has Measure turn the top of the drawn
 * pictures into a slider value, then glides there. Arriving, or the removal of a child, ends the
 * run and gives the slider back. Between runs Update is off.
 */
#include "engine/core/Clock.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Texture.h"
#include "engine/math/Math.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/SliderComponent.h"

namespace Corvane::World {

/// Measures whoever stands on its scale: the marker glides to the top of all that is drawn of it.
class HeightChart : public PropTag {
 protected:
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(_surface->OnChildLanded.Add(this, [this](Ref<PropComponent>) { StartMeasuring(); }));
    UntilDespawn(_surface->OnChildRemoved.Add(this, [this](Ref<PropComponent>) { StopMeasuring(); }));
    SetEnabled(false);
  }

  void Update() override {
    // Measure runs once, in the frame that completes the delay, and the marker moves from the next
    // frame on. With 0.25 s and frames of 0.1 s, that is the third frame. The delay has to be
    // above 0 for Measure to be reached.
    if (_adjustTimer < _adjustDelay) {
      _adjustTimer += Clock::GetDeltaTime();
      if (_adjustTimer >= _adjustDelay) Measure();
      return;
    }
    const float value = MoveTowards(_slider->GetNormalizedValue(), _targetValue, _adjustSpeed * Clock::GetDeltaTime());
    _slider->SetNormalizedValue(value);
    if (Approximately(value, _targetValue)) StopMeasuring();
  }

 private:
  void StartMeasuring() {
    _slider->SetEnabled(false);
    // Another landing during a run starts the wait afresh.
    _adjustTimer = 0;
    SetEnabled(true);
  }

  void StopMeasuring() {
    _slider->SetEnabled(true);
    SetEnabled(false);
  }

  void Measure() {
    if (_surface->GetChildren().IsEmpty()) return;
    Bounds drawn;  // from the place's origin, which lies on its lower edge
    Enclose(drawn, _surface->GetChildren().First());
    // With the default offset, a top at y = 3 is looked up as 3.2.
    _targetValue = _slider->GetNormalizedValueFromWorldPoint(drawn.GetMax() + _offset);
  }

  static void Enclose(Bounds& bounds, Ref<PropComponent> prop) {
    if (const auto orderable = prop->GetOrderableComponent()) {
      for (Ref<Renderer> renderer : orderable->GetBackFaceRenderers()) Enclose(bounds, renderer);
      for (Ref<Renderer> renderer : orderable->GetFrontFaceRenderers()) Enclose(bounds, renderer);
    }
    for (const auto& order : prop->GetTags().GetRelativeRendererSortOrders()) {
      Enclose(bounds, order->GetTargetRenderer());
    }
    // Children are taken in at any depth, so a carried prop can raise the mark.
    for (Ref<PropComponent> child : prop->GetChildren()) Enclose(bounds, child);
  }

  static void Enclose(Bounds& bounds, Ref<Renderer> renderer) {
    if (!renderer || !renderer->IsActiveAndEnabled() || renderer.As<ParticleSystem>()) return;
    const auto skinPart = renderer->GetComponent<CharacterSkinPartComponent>();
    if (skinPart && !skinPart->GetSkinPart()) return;
    bounds.Encapsulate(skinPart ? skinPart->GetDrawnBounds() : GetDrawnBounds(renderer));
  }

  /// Without the empty rim of its picture: all pictures of a pet are as large as the pet.
  static Bounds GetDrawnBounds(Ref<Renderer> renderer) {
    const auto spriteRenderer = renderer.As<SpriteRenderer>();
    const Ref<Sprite> sprite = spriteRenderer ? spriteRenderer->GetSprite() : nullptr;
    const Ref<Texture> texture = sprite ? sprite->GetTexture() : nullptr;
    if (!texture || !texture->GetPage()) return renderer->GetBounds();

    // A sprite of 2 by 4 units with its pivot at (0.5, 0) has its corner at (-1, 0). If its
    // texture has 200 by 400 pixels, a pixel is 0.01 units, and a packed part from (50, 20) to
    // (150, 300) spans (-0.5, 0.2) to (0.5, 3): the top is at 3, not 4.
    const Vector2 corner = -sprite->GetSize() * sprite->GetPivot();
    const Vector2 unitsPerPixel = sprite->GetSize() / Vector2(texture->GetSize());
    const Rect& drawn = texture->GetPackedPart();
    return Bounds::FromMinMax(Vector3(corner + drawn.GetMin() * unitsPerPixel, 0),
                              Vector3(corner + drawn.GetMax() * unitsPerPixel, 0))
        .Transformed(renderer->GetTransform()->GetLocalToWorld());
  }

  Ref<SliderComponent> _slider;
  Vector3 _offset{0, 0.2f, 0};
  Ref<PropParent> _surface;
  float _adjustSpeed = 1;      // of the chart's height a second
  float _adjustDelay = 0.25f;  // seconds from the landing

  float _adjustTimer = 0;
  float _targetValue = 0;

  FIELDS(PropTag, _slider, _offset, _surface, _adjustSpeed, _adjustDelay)
};

REGISTER(HeightChart)

}  // namespace Corvane::World
