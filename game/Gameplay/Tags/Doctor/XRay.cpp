/*
 * Runs a lightbox for X-ray slides, and a machine with a live screen. The lightbox sets a slide's
 * light when it is added or removed, and goes through all its children again when its own state
 * changes. The machine makes a texture once in Started, lets its second camera draw into it, and
 * shows it through the renderer's property block. After that, only the camera is switched on and
 * off.
 */
#include "engine/graphics/Camera.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Renderer.h"
#include "game/Gameplay/Tags/States/StateMachineComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"

namespace Corvane::World {

/// A picture of bones, which shows them only before a light.
class XRaySlide : public PropTag {
 public:
  void SetLit(bool isLit) {
    // Switches only from the opposite state: asking twice for the same light enters nothing, and a
    // machine in some third state is left alone.
    if (_stateMachineComponent->IsCurrentState(isLit ? _offState : _onState)) {
      _stateMachineComponent->EnterState(isLit ? _onState : _offState);
    }
  }

 private:
  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _onState;
  Ref<StateComponent> _offState;

  FIELDS(PropTag, _stateMachineComponent, _onState, _offState)
};

/// Lights the slides that are clipped to it while it is on.
class XRayLightbox : public PropTag {
 protected:
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(_stateMachineComponent->OnStateChanged.Add(this, [this](Ref<StateComponent>) {
      for (Ref<PropComponent> slide : GetProp()->GetChildren()) SetLit(slide, IsOn());
    }));
    UntilDespawn(_slidesSurface->OnChildAdded.Add(this, [this](Ref<PropComponent> slide) { SetLit(slide, IsOn()); }));
    // Dark whatever the state of the box, since the slide no longer lies before it.
    UntilDespawn(_slidesSurface->OnChildRemoved.Add(this, [](Ref<PropComponent> slide) { SetLit(slide, false); }));
  }

 private:
  bool IsOn() const { return _stateMachineComponent->IsCurrentState(_onState); }

  static void SetLit(Ref<PropComponent> prop, bool isLit) {
    // Other props may be among the children; those without the tag are passed over.
    if (const auto slide = prop->GetTag<XRaySlide>()) slide->SetLit(isLit);
  }

  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _onState;
  Ref<PropParent> _slidesSurface;

  FIELDS(PropTag, _stateMachineComponent, _onState, _slidesSurface)
};

/// Its screen shows what a second camera films behind it, while it is in view.
class XRayMachine : public PropTag {
 protected:
  void Started() override {
    static const PropertyId mainTextureId = "_MainTex";
    const Bounds screen = _renderer->GetBounds();
    // An orthographic size is half the height, as is Extents.y, so the camera covers just the
    // screen's area. A screen 4 wide and 2 high gives a size of 1 and an aspect of 2.
    _renderCamera->SetOrthographicSize(screen.Extents.y);
    _renderCamera->SetAspect(screen.Extents.x / screen.Extents.y);

    // At 108 texels per unit, a screen of 4 by 2 gets a texture of 432 by 216.
    const Vector2 texels = Vector2(screen.GetSize()) * static_cast<float>(_renderTextureResolution);
    _renderTexture =
        RenderTexture::Create(static_cast<int>(std::lround(texels.x)), static_cast<int>(std::lround(texels.y)));
    _renderCamera->SetTargetTexture(_renderTexture);
    PropertyBlock block = _renderer->GetPropertyBlock();
    block.SetTexture(mainTextureId, _renderTexture);
    _renderer->SetPropertyBlock(std::move(block));
  }

  void LateUpdate() override {
    const Ref<Camera> view = GetGameplaySession()->GetTouchManager()->GetCamera();
    const Vector2 distance = glm::abs(Vector2(_renderer->GetBounds().Center - view->GetTransform()->GetPosition()));
    // Two boxes touch on an axis while their centres are no farther apart than half of both sizes
    // together. With a view 20 wide and a screen 4 wide, the camera runs up to a distance of 12.
    const Vector2 reach = view->GetViewSize() / 2.0f + Vector2(_renderer->GetBounds().Extents);
    _renderCamera->SetEnabled(distance.x <= reach.x && distance.y <= reach.y);
  }

  void OnDespawn() override {
    // Without Started there is no texture to unload.
    if (_renderTexture) _renderTexture->Unload();
  }

 private:
  Ref<Renderer> _renderer;
  Ref<Camera> _renderCamera;
  int _renderTextureResolution = 108;  // texels per unit

  Ref<RenderTexture> _renderTexture;

  FIELDS(PropTag, _renderer, _renderCamera, _renderTextureResolution)
};

REGISTER(XRaySlide)
REGISTER(XRayLightbox)
REGISTER(XRayMachine)

}  // namespace Corvane::World
