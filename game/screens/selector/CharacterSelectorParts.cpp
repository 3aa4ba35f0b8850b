/*
 * Holds the small pieces of the selector's row: the glow of a free slot and the button that
 * deletes a character. A delete button finds its components in Created, and Init uses one of them,
 * so Created must have run before the id is given. After that, UpdatePosition has to be called
 * again whenever the character or the camera moves.
 */
#include "game/screens/selector/CharacterSelectorParts.h"

#include "engine/graphics/Camera.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/RectTransform.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/shop/tiles/IapPackView.h"
#include "game/screens/shop/tiles/IapShopSubscriptionView.h"

namespace Corvane::World {

void CharacterSelectorAddCharacterComponent::SetNewSlotParticleEnabled(bool enable) {
  if (enable) return _newSlotParticle->Play();
  _newSlotParticle->StopEmitting();
}

void DeleteCharacterButton::Created() {
  _rectTransform = RequireComponent<RectTransform>();
  _buttonUi = RequireComponent<ButtonUI>();
}

void DeleteCharacterButton::Init(const Text& characterId) {
  _characterId = characterId;
  _buttonUi->SetData(characterId);
}

// Goes from the world to the screen, through the UI camera back to a point, and from there into
// the canvas's own coordinates. Feet at (120, -40) put the button at (120, -110).
void DeleteCharacterButton::UpdatePosition(Ref<Camera> worldCamera, Ref<Camera> uiCamera,
                                           Ref<Transform> characterTransform, Ref<RectTransform> canvasRectTransform) {
  constexpr float belowFeet = 70;
  const Vector3 onScreen = worldCamera->WorldToScreenPoint(characterTransform->GetPosition());
  const Vector3 feet = canvasRectTransform->InverseTransformPoint(uiCamera->ScreenToWorldPoint(onScreen));
  _rectTransform->SetAnchoredPosition({feet.x, feet.y - belowFeet});
}

REGISTER(CharacterSelectorAddCharacterComponent)
REGISTER(DeleteCharacterButton)
REGISTER(CharacterSelectorIapOfferOption)
REGISTER(CharacterSelectorSubscriptionOfferOption)

}  // namespace Corvane::World
