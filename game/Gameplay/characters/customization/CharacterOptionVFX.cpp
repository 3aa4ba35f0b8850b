/*
 * Ties a visual effect to a joint of the character that wears the option. Equip points the
 * character's synchronizing component at the joint named by the configuration, then lets the
 * subclass subscribe to whatever triggers the effect. The triggers call Play and Stop, and Play
 * attaches the effect to the synchronized transform. Unequip undoes this, so Play belongs between
 * the two calls.
 */
#include "game/Gameplay/characters/customization/CharacterOptionVFX.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/customization/CharacterOptionVFXConfig.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

/// Plays while its character is carried.
class PropMoveCharacterOptionVFX : public CharacterOptionVFX {
 public:
  using CharacterOptionVFX::CharacterOptionVFX;

 private:
  void OnEquip() override {
    const Shared<GameEventBus> bus = GetProp()->GetGameplaySession()->GetGameEventBus();
    _moveStarted = bus->OnPropMoveStarted.Add(this, &PropMoveCharacterOptionVFX::OnMoveStarted);
    _moveEnded = bus->OnPropMoveEnded.Add(this, &PropMoveCharacterOptionVFX::OnMoveEnded);
  }

  void OnUnequip() override {
    _moveStarted.Disconnect();
    _moveEnded.Disconnect();
  }

  void OnMoveStarted(Ref<PropComponent> prop) {
    // The event passes the prop that moved, so an effect reacts to its own character and ignores
    // the others.
    if (prop == GetProp()) Play();
  }

  void OnMoveEnded(Ref<PropComponent> prop, Ref<PropParent>, Ref<PropParent>) {
    if (prop == GetProp()) Stop();
  }

  Connection _moveStarted;
  Connection _moveEnded;
};

Shared<CharacterOptionVFX> CharacterOptionVFX::Create(Shared<CharacterOptionVFXConfig> config,
                                                      Shared<AssetLoader> assetLoader) {
  // The configuration's runtime type picks the subclass. A new type of configuration needs a
  // branch here, or Create throws.
  if (config.As<PropMoveCharacterOptionVFXConfig>()) return MakeShared<PropMoveCharacterOptionVFX>(assetLoader);
  throw NotImplementedError("CharacterOptionVFX is not implemented for this CharacterOptionVFXConfig type: " +
                            std::string(Type::Of(*config).GetName()));
}

void CharacterOptionVFX::Equip(Ref<PropComponent> prop, Shared<CharacterOptionVFXConfig> config) {
  if (!prop->GetCharacterPropComponent()) return;

  _prop = prop;
  _vfxSyncWithJoint = prop->GetCharacterPropComponent()->GetWardrobeVFXSynchronizeWithJoint();
  _vfxSyncWithJoint->SetJoint(config->GetJointName());
  _vfxSyncWithJoint->StartSync();
  _vfxConfig = config;
  // Comes last because a subclass may use GetProp or call Play from here, and Play needs both the
  // configuration and the joint component.
  OnEquip();
}

void CharacterOptionVFX::Unequip() {
  // Nothing was set up if Equip was never called or turned the prop away.
  if (!_vfxSyncWithJoint) return;

  _vfxSyncWithJoint->SetJoint("");
  _vfxSyncWithJoint->StopSync();
  _vfxConfig = nullptr;
  Stop();
  OnUnequip();
  // Cleared after OnUnequip, so the subclass can still reach its prop while it disconnects.
  _prop = nullptr;
}

void CharacterOptionVFX::Play() {
  // The player is replaced below, so the effect that it runs is ended first; a repeated start then
  // restarts the effect.
  Stop();
  _player = AttachedVfxPlayer(_assetLoader->Load<SceneObject>(_vfxConfig->GetVFXPrefabReference()),
                              _vfxSyncWithJoint->GetTransform());
  _player.Play();
}

void CharacterOptionVFX::Stop() { _player.Stop(); }

}  // namespace Corvane::World
