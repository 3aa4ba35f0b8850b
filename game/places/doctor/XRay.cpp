/*
 * Shows bones in two separate ways. A lightbox switches the slides clipped to it between two
 * states, following its own state and their coming and going. A machine has a second camera render
 * into a texture that its screen displays; at one stage of that camera's rendering, it adds the
 * bone pictures of the loaded characters, placed at the joints of their dolls. Skeleton assets tie
 * a list of such pictures to a rig.
 */
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteGeometry.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/SnapContainer.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/characters/CharacterRig.h"

namespace Corvane::World {

/// A picture of bones, which shows them only before a light.
class XRaySlide : public PropTag {
 public:
  void SetLit(bool isLit) {
    // Enters a state only from the opposite one, so a slide that is already right does not enter
    // its state again.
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
    // A slide that is taken off goes dark even while the box stays on.
    UntilDespawn(_slidesSurface->OnChildRemoved.Add(this, [](Ref<PropComponent> slide) { SetLit(slide, false); }));
  }

  void OnPropLoaded() override {
    // The list is cloned because moving a slide to a clip takes it out of the list being walked.
    for (Ref<PropComponent> slide : _unclippedSlides->GetChildren().Clone()) {
      const Vector3 place = slide->GetTransform()->GetPosition();
      const Ref<SnapPoint> clip = _slidesSurface->GetClosestSnapPointForProp(slide, place);
      // Without a snap point for it, a slide stays where it hangs.
      if (clip) clip->ForceAddChild(slide, clip->GetFallPosition(place), /*animate=*/false);
    }
  }

 private:
  bool IsOn() const { return _stateMachineComponent->IsCurrentState(_onState); }

  static void SetLit(Ref<PropComponent> prop, bool isLit) {
    if (const auto slide = prop->GetTag<XRaySlide>()) slide->SetLit(isLit);
  }

  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _onState;
  Ref<SnapContainer> _slidesSurface;
  Ref<PropParent> _unclippedSlides;  // earlier versions hung them anywhere along a line

  FIELDS(PropTag, _stateMachineComponent, _onState, _slidesSurface, _unclippedSlides)
};

/// One picture of a skeleton, anchored at the joint that moves it.
class XRayBone : public Record {
 public:
  // Resolved with Find from the transform of the animator controller. It has to lead to an object
  // there, as Draw uses the joint at once.
  Text _joint;  // its path below the character's doll
  Ref<Sprite> _picture;
  bool _isMirrored = false;

  FIELDS(Record, _joint, _picture, _isMirrored)
};

/// The bones of everybody with that body, from back to front.
class XRaySkeleton : public Asset {
 public:
  Ref<CharacterRig> _rig;
  List<XRayBone> _bones;

  FIELDS(Asset, _rig, _bones)
};

/// Its screen shows the bones of whoever is behind it, while it is in view. Only its own camera sees them.
class XRayMachine : public PropTag {
 protected:
  void Started() override {
    // The camera is fitted to the screen, its size being half the height. A screen of 2 by 3 units
    // gives size 1.5 and aspect 0.67, and at 108 texels per unit a texture of 216 by 324.
    const Bounds screen = _renderer->GetBounds();
    _renderCamera->SetOrthographicSize(screen.Extents.y);
    _renderCamera->SetAspect(screen.Extents.x / screen.Extents.y);

    const Vector2 texels = Vector2(screen.GetSize()) * static_cast<float>(_renderTextureResolution);
    _renderTexture =
        RenderTexture::Create(static_cast<int>(std::lround(texels.x)), static_cast<int>(std::lround(texels.y)));
    _renderCamera->SetTargetTexture(_renderTexture);
    // The picture goes into this renderer's block rather than its material, because Draw uses the
    // shared material for the bones too. Starting from the present block keeps its other
    // properties.
    PropertyBlock block = _renderer->GetPropertyBlock();
    block.SetTexture(BaseProperties::MainTexture, _renderTexture);
    _renderer->SetPropertyBlock(std::move(block));

    _view = GetGameplaySession()->GetTouchManager()->GetCamera();
    UntilDespawn(_renderCamera->OnRenderStage.Add(this, &XRayMachine::OnRenderStage));
  }

  // While the screen is out of view, its camera rests, and with it the drawing of bones. The check
  // for null covers the time after the view's camera has gone.
  void LateUpdate() override { _renderCamera->SetEnabled(_view && _view->Sees(_renderer->GetBounds())); }

  void OnDespawn() override {
    // The texture is missing if the machine goes before Started has run.
    if (_renderTexture) _renderTexture->Unload();
  }

 private:
  void OnRenderStage(RenderStage stage, DrawList& list) {
    if (stage != RenderStage::AfterBlended) return;
    // Nobody is tested for being behind the screen: bones outside the camera's frame simply don't
    // reach the texture.
    for (Ref<CharacterPropComponent> character : GetGameplaySession()->GetLoadedCharacters()) {
      const Ref<Transform> doll = character->GetCharacterAnimatorController()->GetTransform();
      for (Ref<XRaySkeleton> skeleton : _skeletons) {
        // A character whose rig has no skeleton in the list shows no bones; if several skeletons
        // share the rig, all of them are drawn.
        if (skeleton->_rig != character->GetCharacterCatalogEntry()->GetRig()) continue;
        for (const XRayBone& bone : skeleton->_bones) Draw(bone, doll->Find(*bone._joint), list);
      }
    }
  }

  void Draw(const XRayBone& bone, Ref<Transform> joint, DrawList& list) const {
    // A bone vanishes along with its joint, also when only a parent of the joint is inactive.
    if (!joint->GetOwner()->IsActiveInHierarchy()) return;
    const Vector2 size = bone._picture->GetSize();
    // Puts the pivot of the picture on the joint. A picture of 2 by 4 units with pivot (0.5, 0.25)
    // starts at (-1, -1) and ends at (1, 3).
    const Vector2 corner = -size * bone._picture->GetPivot();
    Geometry geometry;
    AddStretched(geometry, *bone._picture, {corner.x, corner.y, size.x, size.y});

    Drawing drawing;
    drawing.ToWorld = joint->GetLocalToWorld();
    // Negating the x axis flips the picture about its joint: what lay at x = 1 lands where x = -1
    // was, and the joint itself stays put.
    if (bone._isMirrored) drawing.ToWorld[0] = -drawing.ToWorld[0];
    drawing.Picture = bone._picture->GetTexture();
    drawing.PictureUv = bone._picture->GetUvRect();
    drawing.Look = _renderer->GetSharedMaterial();
    list.Add(geometry, drawing);
  }

  Ref<Renderer> _renderer;
  Ref<Camera> _renderCamera;
  int _renderTextureResolution = 108;  // texels per unit
  List<Ref<XRaySkeleton>> _skeletons;

  Ref<RenderTexture> _renderTexture;
  Ref<Camera> _view;  // it goes before the place does

  FIELDS(PropTag, _renderer, _renderCamera, _renderTextureResolution, _skeletons)
};

REGISTER(XRaySlide)
REGISTER(XRayLightbox)
REGISTER(XRayBone)
REGISTER(XRaySkeleton)
REGISTER(XRayMachine)

}  // namespace Corvane::World
