#pragma once

#include "game/Gameplay/props/PropComponent.h"
#include "game/media/effects/AttachedVfxPlayer.h"

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class CharacterOptionVFXConfig;
class SynchronizeTransformWithJointComponent;

/// The effect of an option, on one character. Its kind decides when it plays.
class CharacterOptionVFX : public SharedObject {
 public:
  /// Of the kind that the configuration asks for.
  static Shared<CharacterOptionVFX> Create(Shared<CharacterOptionVFXConfig> config, Shared<AssetLoader> assetLoader);

  explicit CharacterOptionVFX(Shared<AssetLoader> assetLoader) : _assetLoader(std::move(assetLoader)) {}

  /// None while it isn't equipped.
  Ref<PropComponent> GetProp() const { return _prop; }

  /// Does nothing to a prop that is no character.
  void Equip(Ref<PropComponent> prop, Shared<CharacterOptionVFXConfig> config);
  void Unequip();
  void Play();
  void Stop();

 protected:
  virtual void OnEquip() = 0;
  virtual void OnUnequip() = 0;

 private:
  Shared<AssetLoader> _assetLoader;
  Ref<PropComponent> _prop;
  Ref<SynchronizeTransformWithJointComponent> _vfxSyncWithJoint;
  Shared<CharacterOptionVFXConfig> _vfxConfig;
  AttachedVfxPlayer _player;
};

}  // namespace Corvane::World
