// The options that are more than pictures: the height and shape of the body, and props.

#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"

#include "engine/core/Format.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/drops/RaycastTarget.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SnapContainer.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/BodyTypeConfiguration.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

namespace {

/// One object below a character, which a height of body fits to itself.
struct BodyTypeTarget {
  Ref<Transform> Found;
  std::string Path;

  template <class T>
  Ref<T> Require() const {
    const Ref<T> component = Found->GetComponent<T>();
    if (!component) throw ArgumentError(Format("Couldn't find {0} on {1}!", TypeOf<T>().GetName(), Path));
    return component;
  }

  template <class T>
  Ref<T> Moved(const Collider2DComponentConfig& config) const {
    const Ref<T> collider = Require<T>();
    collider->SetOffset(config.Offset);
    return collider;
  }

  void Apply(const Shared<BodyTypeComponentConfig>& config) const {
    if (const auto place = config.As<TransformConfig>()) {
      Found->SetLocalPosition(place->LocalPosition);
      Found->SetLocalScale(place->LocalScale);
      Found->SetLocalRotation(place->LocalRotation);
    } else if (const auto box = config.As<BoxCollider2DComponentConfig>()) {
      Moved<BoxCollider>(*box)->SetSize(box->Size);
    } else if (const auto capsule = config.As<CapsuleCollider2DComponentConfig>()) {
      Moved<CapsuleCollider>(*capsule)->SetSize(capsule->Size);
    } else if (const auto circle = config.As<CircleCollider2DComponentConfig>()) {
      Moved<CircleCollider>(*circle)->SetRadius(circle->Radius);
    } else if (const auto offsets = config.As<SynchronizeTransformComponentConfig>()) {
      const auto follower = Require<SynchronizeTransformComponent>();
      follower->SetPositionOffset(offsets->PositionOffset);
      follower->SetScaleOffset(offsets->ScaleOffset);
    } else {
      throw NotImplementedError();
    }
  }
};

}  // namespace

void CharacterCustomizationComponent::SetBodyType(Ref<ICharacterOption> option, Ref<ColorVariationSet> overrideSet,
                                                  int index) {
  const Ref<CharacterPropComponent> character = GetProp()->GetCharacterPropComponent();
  const Ref<Animator> animator = character->GetCharacterAnimatorController()->GetAnimator();

  // The new body takes its pose also where no camera sees it.
  animator->SetCullingMode(AnimatorCullingMode::AlwaysAnimate);
  if (const auto height = option.As<CharacterBodyHeightOption>()) SetBodyHeight(height);
  if (const auto shape = option.As<CharacterBodyShapeOption>()) character->SetBodyShapeFlags(shape->GetBodyShape());
  animator->Evaluate(0);
  animator->SetCullingMode(AnimatorCullingMode::CullUpdateTransforms);

  EquipSkinPart(option.As<ICharacterSkinPartOption>(), overrideSet, index);
}

void CharacterCustomizationComponent::SetBodyHeight(Ref<CharacterBodyHeightOption> option) {
  const Ref<CharacterPropComponent> character = GetProp()->GetCharacterPropComponent();
  character->SetBodyHeightFlags(option->GetBodyHeight());
  if (const AssetReference clips = option->GetOverrideAnimationControllerReference(); clips.RuntimeKeyIsValid()) {
    character->GetCharacterAnimatorController()->GetAnimator()->SetController(
        GetGameplaySession()->GetAssetLoader()->Load<AnimatorOverrideController>(clips));
  }
  EquipHeightCategoryConfiguration(option);
}

void CharacterCustomizationComponent::EquipHeightCategoryConfiguration(Ref<CharacterBodyHeightOption> option) {
  for (const auto& entry : option->GetBodyTypeConfiguration()->GetComponentConfigurations()) {
    const std::string path = entry->SceneObjectPath.ToString();
    const BodyTypeTarget target{GetTransform()->Find(path), path};
    if (!target.Found) throw ArgumentError(Format("Couldn't find {0} on {1}!", path, GetName()));
    for (const Shared<BodyTypeComponentConfig>& config : entry->ComponentConfigs) target.Apply(config);
  }
  _currentBodyHeightOption = option;
}

void CharacterCustomizationComponent::EquipProp(Ref<CharacterPropOption> option, Ref<ColorVariationSet> overrideSet,
                                                int index) {
  const auto group = option->GetGroup().As<CharacterCustomizationPropGroup>();
  UnequipProp(group);

  const Ref<Transform> holder = GetAttachTransform(group->GetAttachTransformName());
  const Ref<PropCatalogEntry> entry = option->GetPropCatalogEntry();
  if (!entry || !entry->GetPrefabReference().RuntimeKeyIsValid()) {
    throw ArgumentError("Couldn't find Prefab for propOption " + option->GetName());
  }

  const Ref<PropComponent> prop = GetPropLifeTimeUtils()->Spawn(entry);
  const auto point = prop->GetAttachPointForRaycastTarget(prop, GetProp(), holder->RequireComponent<RaycastTarget>());
  if (!point) {
    GetPropLifeTimeUtils()->Despawn(prop);
    throw InvalidOperationError("Cannot find a raycast source for the raycast target on prop: " + GetName());
  }
  const FallTarget place =
      holder->RequireComponent<SnapContainer>()->GetPropParentWithFallPosition(prop, holder->GetPosition());
  place.Surface->ForceAddChild(prop, place.Position, false, point->GetAttachPivotLocalPosition());
  prop->SetCurrentAttachPoint(point);

  _unsavedCharacterRecipe->Equip(option, UserGeneratedSkinPartMap(nullptr));
  ApplyColorVariationData(group, overrideSet, index);
}

void CharacterCustomizationComponent::UnequipProp(Ref<CharacterCustomizationPropGroup> group) {
  const Ref<PropParent> surface = GetAttachTransform(group->GetAttachTransformName())->RequireComponent<PropParent>();
  for (Ref<PropComponent> child : GetProp()->GetChildren().Backwards()) {
    if (surface->GetChildren().Contains(child)) GetPropLifeTimeUtils()->Despawn(child);
  }
}

// The prop of an option is saved as a child too. That one knows its state, so the one that the recipe has brought goes;
// unless the creator has changed the option since.
void CharacterCustomizationComponent::OnPropLoaded() {
  for (const auto& [groupId, slot] : _unsavedCharacterRecipe->GroupIdToSlot) {
    const auto groups = CatalogIndex::Instance()->GetCharacterCustomization().GetGroupCatalog();
    const auto group = groups->FindEntry(groupId).As<CharacterCustomizationPropGroup>();
    if (!group) continue;

    const auto held =
        GetAttachTransform(group->GetAttachTransformName())->RequireComponent<PropParent>()->GetChildren();
    const Ref<CharacterPropOption> option =
        slot->Equipped ? CharacterRecipe::GetOptionDefinition(slot->OptionDefinitionId).As<CharacterPropOption>()
                       : nullptr;
    bool isFilled = false;
    for (const Ref<PropComponent> prop : held.Backwards()) {
      const bool stays = !isFilled && option && prop->GetId() == option->GetPropCatalogEntry()->GetId();
      isFilled |= stays;
      if (!stays) GetPropLifeTimeUtils()->Despawn(prop);
    }
  }
}

Ref<Transform> CharacterCustomizationComponent::GetAttachTransform(const Text& name) const {
  const Ref<Transform> found = GetTransform()->Find(*name);
  if (!found) throw ArgumentError("Couldn't find snap point transform " + *name + "!");
  return found;
}

}  // namespace Corvane::World
