#pragma once

#include "engine/math/Vector.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

/// Values for one component of a character.
struct BodyTypeComponentConfig : Record {
 protected:
  BodyTypeComponentConfig() = default;

  FIELDS(Record)
};

/// For a collider of any shape.
struct Collider2DComponentConfig : BodyTypeComponentConfig {
  Vector2 Offset;

  FIELDS(BodyTypeComponentConfig, Offset)
};

/// For a box collider.
struct BoxCollider2DComponentConfig : Collider2DComponentConfig {
  Vector2 Size;

  FIELDS(Collider2DComponentConfig, Size)
};

/// For a capsule collider.
struct CapsuleCollider2DComponentConfig : Collider2DComponentConfig {
  Vector2 Size;

  FIELDS(Collider2DComponentConfig, Size)
};

/// For a circle collider.
struct CircleCollider2DComponentConfig : Collider2DComponentConfig {
  float Radius = 0;

  FIELDS(Collider2DComponentConfig, Radius)
};

/// For a component that follows another transform.
struct SynchronizeTransformComponentConfig : BodyTypeComponentConfig {
  Vector3 PositionOffset;
  Vector3 ScaleOffset;

  FIELDS(BodyTypeComponentConfig, PositionOffset, ScaleOffset)
};

/// For the object's own transform.
struct TransformConfig : BodyTypeComponentConfig {
  Vector3 LocalPosition;
  Vector3 LocalScale{1};
  Quaternion LocalRotation{1, 0, 0, 0};

  FIELDS(BodyTypeComponentConfig, LocalPosition, LocalScale, LocalRotation)
};

/// The values for the components of one object below a character.
struct BodyTypeColliderConfigurationEntry : Record {
  Text SceneObjectPath;
  List<Shared<BodyTypeComponentConfig>> ComponentConfigs;

  FIELDS(Record, SceneObjectPath, ComponentConfigs)
};

/// Fits a character's colliders and transforms to a size of body.
class BodyTypeConfiguration : public CatalogEntry {
 public:
  ReadOnlyList<Shared<BodyTypeColliderConfigurationEntry>> GetComponentConfigurations() const {
    return _componentConfigurations;
  }

 private:
  List<Shared<BodyTypeColliderConfigurationEntry>> _componentConfigurations;

  FIELDS(CatalogEntry, _componentConfigurations)
};

}  // namespace Corvane::World
