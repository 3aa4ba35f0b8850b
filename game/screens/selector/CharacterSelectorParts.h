#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Camera;
class ParticleSystem;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

class ButtonUI;
class IapPackView;
class IapShopSubscriptionView;
class WorldIapPack;

/// A free place in the row.
class CharacterSelectorAddCharacterComponent : public Component {
 public:
  void SetNewSlotParticleEnabled(bool enable);

 private:
  Ref<ParticleSystem> _newSlotParticle;

  FIELDS(Component, _newSlotParticle)
};

/// The button below a character of the player's. It hands the id, as a `Text`, to its action.
class DeleteCharacterButton : public Component {
 public:
  void Init(const Text& characterId);
  const Text& GetCharacterId() const { return _characterId; }
  /// It must be anchored at the pivot of that rectangle.
  void UpdatePosition(Ref<Camera> worldCamera, Ref<Camera> uiCamera, Ref<Transform> characterTransform,
                      Ref<RectTransform> canvasRectTransform);

 protected:
  void Created() override;

 private:
  Ref<RectTransform> _rectTransform;
  Ref<ButtonUI> _buttonUi;
  Text _characterId;

  FIELDS(Component)
};

/// A tile, and the packs that it may show. A discounted variant is a pack of its own.
struct CharacterSelectorIapOfferOption : Record {
  Ref<IapPackView> _iapPackPrefab;
  List<Ref<WorldIapPack>> _validIapPacks;

  FIELDS(Record, _iapPackPrefab, _validIapPacks)
};

/// The subscription's tiles: the small one stands beside a pack, the big one alone.
struct CharacterSelectorSubscriptionOfferOption : Record {
  Ref<IapShopSubscriptionView> _smallSubscriptionViewPrefab;
  Ref<IapShopSubscriptionView> _bigSubscriptionViewPrefab;
  List<Ref<WorldIapPack>> _validIapPacks;

  FIELDS(Record, _smallSubscriptionViewPrefab, _bigSubscriptionViewPrefab, _validIapPacks)
};

}  // namespace Corvane::World
