/*
 * Registers the body type asset and its records. Entries hold component values through the base
 * class, so each concrete kind is registered too.
 */
#include "game/data/characters/BodyTypeConfiguration.h"

namespace Corvane::World {

REGISTER(BodyTypeComponentConfig)
REGISTER(Collider2DComponentConfig)
REGISTER(BoxCollider2DComponentConfig)
REGISTER(CapsuleCollider2DComponentConfig)
REGISTER(CircleCollider2DComponentConfig)
REGISTER(SynchronizeTransformComponentConfig)
REGISTER(TransformConfig)
REGISTER(BodyTypeColliderConfigurationEntry)
REGISTER(BodyTypeConfiguration)

}  // namespace Corvane::World
