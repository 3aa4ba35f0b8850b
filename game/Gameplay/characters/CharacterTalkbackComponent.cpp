/*
 * Moves a character's mouth by swapping meshes on a separate talking mouth while the default one
 * is switched off, and shows or hides a bubble with one of two icons. Starting to talk collects
 * the shapes that fit the default mouth and shows one; from then on Update swaps them by elapsed
 * time until talking is stopped. The bubble has its own flag and pair of timelines, and doesn't
 * depend on whether the character talks.
 */
#include "game/Gameplay/characters/CharacterTalkbackComponent.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Texture.h"
#include "engine/math/Random.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/characters/TalkbackMouthShapesCatalog.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/log/CvLog.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void CharacterTalkbackComponent::StartTalkingAnimation() {
  _characterTalkingVfx->PlayFromStart();
  _currentMouthShapes = FindMouthShapes();
  // ShowNextShape takes a remainder by the number of shapes and indexes into them, so an empty
  // list must not reach it. The effect has been started by then and plays on without a moving
  // mouth.
  if (_currentMouthShapes.empty()) {
    return CvLog::Report.NotifyException(Error(Format("Can't find valid talkback mouth shapes for character {0} ({1})",
                                                      GetProp()->GetName(), GetProp()->GetId())));
  }
  // The shape is set before the renderer is enabled, so the mesh left from the last talk isn't
  // what appears.
  ShowNextShape();
  SetIsTalking(true);
}

void CharacterTalkbackComponent::StopTalkingAnimation() {
  if (_characterTalkingVfx->IsPlayerValid()) _characterTalkingVfx->Stop();
  SetIsTalking(false);
}

void CharacterTalkbackComponent::Update() {
  if (!_isTalking) return;
  _mouthAnimationTimer += Clock::GetDeltaTime();
  // ShowNextShape sets the timer back to zero, so what runs over is dropped and a frame changes
  // the shape at most once. At 0.11 seconds and frames of 0.04, the change comes on the third
  // frame, at 0.12.
  if (_mouthAnimationTimer < _mouthChangeTime) return;
  ShowNextShape();
  SetIsTalking(true);  // whoever has been dressed meanwhile shows its own mouth again
}

void CharacterTalkbackComponent::SetIsTalking(bool isTalking) {
  _isTalking = isTalking;
  _talkbackMouthRenderer->SetEnabled(isTalking);
  // Their objects are the animator's to switch.
  for (const Ref<MeshRenderer> mouth : _defaultMouthRenderers) mouth->SetEnabled(!isTalking);
}

std::vector<Ref<CharacterSkinPart>> CharacterTalkbackComponent::FindMouthShapes() const {
  const bool isBaby =
      GetProp()->GetCharacterCustomizationComponent()->GetCurrentBodyHeightOption()->GetBodyType() == BodyType::Mini;
  std::vector<Ref<CharacterSkinPart>> shapes;
  for (const auto entry : CatalogIndex::Instance()->GetTalkbackMouthShapesCatalog()->GetEntries()) {
    if (entry->SkinPartOption != _defaultMouth->GetSkinPartOption().As<CharacterSkinPartOption>()) continue;

    // A list may hold the shapes of several rigs.
    const bool hasOwn = isBaby && !entry->MouthsWithWeightsMini.IsEmpty();
    // Only the Mini body uses the list of its own, and it falls back to the generic one when that
    // is empty.
    for (const Ref<CharacterSkinPart> shape : hasOwn ? entry->MouthsWithWeightsMini : entry->MouthsWithWeightsGeneric) {
      if (shape->GetRigPart() == _defaultMouth->GetRigPart()) shapes.push_back(shape);
    }
    // Only the first entry for the option counts. If none of its shapes fits the rig part, the
    // result is empty even if a later entry would have some.
    break;
  }
  return shapes;
}

void CharacterTalkbackComponent::ShowNextShape() {
  // Neighbours look too much alike to be seen as talking.
  const int count = std::ssize(_currentMouthShapes);
  std::vector<int> distant;
  for (int index = 0; index < count; ++index) {
    // With five shapes and index 2 showing, 0 and 4 remain to choose from; the present shape is
    // ruled out too, at distance 0.
    if (std::abs(index - _currMeshIndex) >= 2) distant.push_back(index);
  }
  // With three shapes and the middle one showing, none is far enough away, so the next in order is
  // taken: (1 + 1) % 3 = 2. A single shape stays at 0.
  _currMeshIndex = distant.empty() ? (_currMeshIndex + 1) % count : distant[Random::Range(0, int(distant.size()))];
  _mouthAnimationTimer = 0;

  const Ref<CharacterSkinPart> shape = _currentMouthShapes[_currMeshIndex];
  Ref<Mesh> mesh;
  Ref<Texture> texture;
  shape->GetSkinPartRendererData(GetGameplaySession()->GetAssetLoader(), mesh, texture);
  _talkbackMouthRenderer->SetMesh(mesh);
  _talkbackMouthRenderer->SetSharedMaterial(shape->GetMaterial());
  // The texture goes to the material the renderer has now, so this must follow the assignment of
  // the shape's own material.
  _talkbackMouthRenderer->GetMaterial()->SetTexture(BaseProperties::MainTexture, texture);
}

Ref<SceneObject> CharacterTalkbackComponent::GetIconObject(TalkbackIcon icon) const {
  return icon == TalkbackIcon::Microphone ? _microphoneBubbleIcon : _raiseVolumeBubbleIcon;
}

void CharacterTalkbackComponent::ShowBubble(TalkbackIcon icon) {
  _microphoneBubbleIcon->SetActive(icon == TalkbackIcon::Microphone);
  _raiseVolumeBubbleIcon->SetActive(icon == TalkbackIcon::RaiseVolume);
  _isBubbleShown = true;
  // The opposite timeline is stopped first, so that the two don't both work on the bubble.
  // HideBubble does the same the other way round.
  _hideBubbleTimeline->Stop();
  _showBubbleTimeline->PlayFromStart();
}

void CharacterTalkbackComponent::HideBubble(TalkbackIcon icon) {
  // The icon stays active after hiding as far as this method goes, so the flag is what keeps a
  // second call from playing the hiding again.
  if (!_isBubbleShown || !GetIconObject(icon)->IsActive()) return;
  _isBubbleShown = false;
  _showBubbleTimeline->Stop();
  _hideBubbleTimeline->PlayFromStart();
}

void CharacterTalkbackComponent::EnableFTUETalkbackEffects(bool dontShowBubble) {
  _talkbackFTUEVfx->PlayFromStart();
  if (!dontShowBubble) ShowBubble(TalkbackIcon::Microphone);
}

void CharacterTalkbackComponent::DisableFTUETalkbackEffects() {
  // A bubble that asks for more volume stays, since only the microphone is named here.
  HideBubble(TalkbackIcon::Microphone);
  if (_talkbackFTUEVfx->IsPlayerValid()) _talkbackFTUEVfx->Stop();
}

REGISTER(CharacterTalkbackComponent)

}  // namespace Corvane::World
