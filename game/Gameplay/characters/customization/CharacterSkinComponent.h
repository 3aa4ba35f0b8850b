#pragma once

#include "engine/core/Event.h"
#include "engine/math/Bounds.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Mesh;
class MeshRenderer;
class Texture;
}  // namespace Engine

namespace Corvane::World {

class CharacterRig;
class CharacterRigPart;
class ColorVariationSet;
class GameplaySession;
class ICharacterSkinPart;
class ICharacterSkinPartOption;
class RendererColorManipulationComponent;

/// Draws what covers one part of a rig. It is empty until something is equipped.
class CharacterSkinPartComponent : public Component {
 public:
  /// After every equip.
  Event<Ref<CharacterSkinPartComponent>> OnMaterialChanged;

  Ref<CharacterRigPart> GetRigPart() const { return _rigPart; }
  Ref<MeshRenderer> GetMeshRenderer() const;
  /// None until a part has been recoloured.
  Ref<RendererColorManipulationComponent> GetRendererColorManipulationComponent() const {
    return _rendererColorManipulationComponent;
  }
  Ref<ICharacterSkinPart> GetSkinPart() const { return _skinPart; }
  /// None also for the bare skin.
  Ref<ICharacterSkinPartOption> GetSkinPartOption() const { return _skinPartOption; }
  /// In the world, without the empty rim of its picture: all pictures of a body are as large as the body.
  Bounds GetDrawnBounds() const;
  /// What a texture, which may be none, covers of its mesh: all but the empty rim of the picture.
  static Bounds GetDrawnPart(Ref<Mesh> mesh, Ref<Texture> texture);
  /// Whether its next parts come with pictures that are drawn much larger, where they have such.
  void SetShowsCloseUp(bool showsCloseUp) { _showsCloseUp = showsCloseUp; }

  /// Loads what the part is drawn with. No part leaves nothing to be seen.
  void EquipSkinPart(Shared<GameplaySession> gameplaySession, Ref<ICharacterSkinPart> skinPart,
                     Ref<ICharacterSkinPartOption> skinPartOption);
  void EquipSkinPart(Ref<ICharacterSkinPart> skinPart, Ref<Mesh> mesh, Ref<Texture> texture,
                     Ref<ICharacterSkinPartOption> skinPartOption);
  /// Throws ArgumentError while nothing is equipped. Without a set the colours stay.
  void SetColorVariationData(Ref<ColorVariationSet> colorVariationSet, int colorVariationIndex);

 private:
  Ref<CharacterRigPart> _rigPart;
  Ref<MeshRenderer> _meshRenderer;  // left out: the one on its own object
  Ref<RendererColorManipulationComponent> _rendererColorManipulationComponent;

  Ref<ICharacterSkinPartOption> _skinPartOption;
  Ref<ICharacterSkinPart> _skinPart;
  Ref<Texture> _texture;
  bool _showsCloseUp = false;

  FIELDS(Component, _rigPart, _meshRenderer, _rendererColorManipulationComponent)
};

/// All parts of one character. Several may stand for the same part of its rig.
class CharacterSkinComponent : public Component {
 public:
  const ReadOnlyList<Ref<CharacterSkinPartComponent>>& GetSkinPartComponents() const { return _skinPartComponents; }
  Ref<CharacterRig> GetRig() const { return _rig; }

 protected:
  void Created() override;
  void LateUpdate() override;

 private:
  List<Ref<CharacterSkinPartComponent>> _skinPartComponents;    // left out: all below its object
  List<Ref<MeshRenderer>> _meshesToHideWithNegativeScaleBones;  // their bone is the object above them
  Ref<CharacterRig> _rig;
  bool _showsCloseUps = false;  // of a face that fills the screen

  FIELDS(Component, _skinPartComponents, _meshesToHideWithNegativeScaleBones, _rig, _showsCloseUps)
};

}  // namespace Corvane::World
