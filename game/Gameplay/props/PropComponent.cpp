#include "game/Gameplay/props/PropComponent.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/math/Math.h"
#include "engine/timeline/RestPose.h"
#include "engine/types/Kinship.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/characters/wardrobe/WardrobePropComponent.h"
#include "game/Gameplay/characters/wardrobe/WardrobePropHolderTouchLogicComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/eating/FoodPropComponent.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/looks/ChameleonComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/masking/MaskedBehaviour.h"
#include "game/Gameplay/reactions/PokeSfxPlayerComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/rendering/PropOutlineMaterialSetter.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropSpawnerPool.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/SavedProp.h"
#include "game/log/CvLog.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/VfxLibrary.h"

namespace Corvane::World {

bool PropComponent::HasLabel(PropLabel label) const {
  return _propCatalogEntry->GetLabels().Contains(label, LabelsListType::All);
}

bool PropComponent::IsMovableByUser() const { return _movableComponent && _movableComponent->IsMovableByUser(); }

// Tags

Ref<PropTag> PropComponent::FindTag(const Type& type, Ref<SceneObject> filter) const {
  for (const ItemTag& item : _itemTags) {
    if (item.Class == &type && PropTags::IsOn(item.Tag, filter)) return item.Tag;
  }
  return nullptr;
}

bool PropComponent::HasTagOrDerived(const Type& type) const {
  return std::ranges::any_of(_itemTags, [&](const ItemTag& item) { return DerivesFrom(*item.Class, type); });
}

void PropComponent::RegisterTags() {
  _itemTags.reserve(_tags.GetAll().Count());
  for (Ref<PropTag> tag : _tags.GetAll().Backwards()) {
    const Type* type = &tag->GetType();
    const auto lastOfKind = std::ranges::find(_itemTags.rbegin(), _itemTags.rend(), type, &ItemTag::Class);
    _itemTags.insert(lastOfKind == _itemTags.rend() ? _itemTags.end() : lastOfKind.base(), {type, tag});
  }
}

// Life

void PropComponent::Init(Shared<GameplaySession> session, Shared<SavedProp> savedProp, bool animated,
                         PropSpawnSource spawnSource) {
  _gameplaySession = session;
  _id = _propCatalogEntry->GetId();
  if (_vfxRootGameObject) RestPose::Keep(*_vfxRootGameObject);
  const Ref<SurfaceAttachPointComponent> attachPoint = ChooseAttachPoint(savedProp);

  // No character is saved mirrored, and none could turn before its tags have begun.
  if (savedProp && savedProp->IsMirrored && !_characterPropComponent) MirrorProp(true);
  _hasLoadedChildren = !savedProp;
  SetSpawnSource(savedProp ? static_cast<PropSpawnSource>(savedProp->SpawnSource) : spawnSource);

  RegisterTags();
  for (Ref<PropTag> tag : _tags.GetAll().Backwards()) tag->Init(session, this);
  for (Ref<PropTag> tag : _tags.GetAll().Backwards()) tag->Start(savedProp);
  _currentAttachPoint = attachPoint;
  if (_mapComponent && _mapComponent->GetGroundSurface()) session->SetGroundSurface(_mapComponent->GetGroundSurface());
  for (Ref<PropTag> tag : _tags.GetAll().Backwards()) tag->OnPropInitialized(savedProp);

  if (animated) TryPlaySpawnVfx();
  const Shared<GameEventBus> bus = session->GetGameEventBus();
  bus->OnPropSpawned.Raise(this);
  if (_outlineMaterialSetter && !_isDespawning) {
    _builderModeChanged = bus->OnBuilderModeActiveChanged.Add(this, &PropComponent::SetOutlineEnabled);
  }
}

Ref<SurfaceAttachPointComponent> PropComponent::ChooseAttachPoint(Shared<SavedProp> savedProp) const {
  if (!savedProp || !savedProp->CurrentAttachPointId) return GetAttachPoint();

  const std::string& pointId = *savedProp->CurrentAttachPointId;
  if (Ref<SurfaceAttachPointComponent> point; _tags.TryGetTagById(pointId, point)) return point;

  // Saved worlds name this attach point, although the prop never had it: nothing is damaged.
  if (_id == "BuilderScene-SmallHouse-MilkChocolate" && pointId == "b6ce0b6b9b79e434da77f958a011b3ec") {
    return GetAttachPoint();
  }
  // The record is damaged. The prop can still rest by its default attach point.
  CvLog::Report.NotifyException(ArgumentError(Format("Prop {0} with tag: {1} doesn't have valid type, expected: {2}",
                                                     _id, pointId, TypeOf<SurfaceAttachPointComponent>().GetName())));
  return GetAttachPoint();
}

// Each step is a barrier: a prop that stopped half way could never be despawned again.
void PropComponent::OnDespawn() {
  _isDespawning = true;
  if (_parentSurface) Barrier([&] { LeaveParentSurface(); });
  for (Ref<PropTag> tag : _tags.GetAll()) Barrier([&] { tag->Despawn(); });
  if (const Shared<PropSpawnerPool> pool = GetPool(_spawnSource)) pool->RemoveFromSpawnPool(this);
  _builderModeChanged.Disconnect();
}

Shared<PropSpawnerPool> PropComponent::GetPool(PropSpawnSource source) const {
  if (!_gameplaySession) return nullptr;
  if (source == PropSpawnSource::PropSpawner) return _gameplaySession->GetPropSpawnerPool();
  if (source == PropSpawnSource::Builder) return _gameplaySession->GetBuilderPropSpawnerPool();
  return nullptr;
}

void PropComponent::SetSpawnSource(PropSpawnSource source) {
  if (source == _spawnSource) return;

  if (const Shared<PropSpawnerPool> pool = GetPool(_spawnSource)) pool->RemoveFromSpawnPool(this);
  _spawnSource = source;
  if (const Shared<PropSpawnerPool> pool = GetPool(source)) pool->AddToSpawnPool(this);
}

// Looks

bool PropComponent::IsMirroringDisabled() const {
  return _disableMirroring || _characterPropComponent || _wardrobePropComponent || IsMovableByUser();
}

void PropComponent::MirrorProp(bool force) {
  if (_characterPropComponent) return _characterPropComponent->MirrorProp();

  const Quaternion halfTurnAboutY(0, 0, 1, 0);
  GetTransform()->SetLocalRotation(GetTransform()->GetLocalRotation() * halfTurnAboutY);
  if (!force && IsMirroringDisabled()) return;

  _isMirrored = !_isMirrored;
  for (Ref<PropComponent> child : _children.Backwards()) child->MirrorProp(false);
}

void PropComponent::SetOutlineEnabled(bool state) {
  if (!_outlineMaterialSetter || IsMovableByUser() || HasLabel(PropLabel::Pet)) return;
  _outlineMaterialSetter->SetOutlineEnabled(state && !_outlineHidden);
  if (_gameplaySession) _gameplaySession->RequestSortingOrderUpdate();
}

void PropComponent::SetOutlineHidden(bool isHidden) {
  if (std::exchange(_outlineHidden, isHidden) != isHidden) SetOutlineEnabled(_gameplaySession->IsBuilderModeActive());
}

void PropComponent::TryPlaySpawnVfx() {
  if (_spawnVfx.GetValid()) {
    TryPlayVfx(_spawnVfx);
  } else if (_spawnTimelineDirector) {
    _spawnTimelineDirector->BuildPlayer()->PlayFromStart();
  }
}

void PropComponent::TryPlayBuilderSpawnVfx() {
  TryPlayVfx(ApplicationConfig::Instance()->GetGameplayConfig()->GetBuilderSpawnVfx());
}

void PropComponent::TryPlayVfx(const VfxPrefabIdentifier& identifier) {
  if (!identifier.GetValid()) return;
  PlayVfx(VfxLibraryManager::Instance()->GetPrefab(identifier)->RequireComponent<TimelineDirector>());
}

void PropComponent::PlayVfx(Ref<TimelineDirector> director) {
  // Stopped first, so that the last prop isn't left at the size that the effect had reached.
  if (director->IsPlayerValid()) director->GetPlayer()->Stop();
  director->SetTrackBinding("VfxRootTransform", GetVfxRootGameObject()->GetTransform());
  director->BuildPlayer()->PlayFromStart();
}

void PropComponent::StopSpawnVfx() {
  VfxLibraryManager::Instance()->GetPrefab(_spawnVfx)->RequireComponent<TimelineDirector>()->GetPlayer()->Stop();
}

void PropComponent::SetGameplayComponentsEnabled(bool isEnabled) {
  if (_gravityComponent) _gravityComponent->SetEnabled(isEnabled);
  if (_movableComponent) _movableComponent->SetEnabled(isEnabled);
  for (const auto& holder : _wardrobePropHolderTouchLogicComponents) holder->SetEnabled(isEnabled);
  if (const auto poke = GetTag<PokeSfxPlayerComponent>()) poke->DisablePlayer();
  if (const auto chameleon = GetTag<ChameleonComponent>()) chameleon->SetEnabled(false);
}

void PropComponent::EachField(Fields& fields) {
#define PROP_FIELDS(...) fields.All(#__VA_ARGS__, __VA_ARGS__)
  PROP_FIELDS(_tags, _orderableComponent, _movableComponent, _characterPropComponent, _characterCustomizationComponent,
              _mapComponent, _gravityRaycastEnabled, _vfxRootGameObject, _defaultSurfaceAttachPoint, _gravityComponent,
              _spawnVfx, _spawnTimelineDirector, _onParentChanged, _outlineMaterialSetter, _propCatalogEntry,
              _lightingBehaviour, _disableMirroring, _characterTrayComponent, _maskedPropComponent, _foodPropComponent,
              _wardrobePropComponent, _wardrobePropHolderTouchLogicComponents);
#undef PROP_FIELDS
}

REGISTER(PropComponent, &PropComponent::UnparentChildren, &PropComponent::MirrorProp, &PropComponent::SetOutlineHidden,
         &PropComponent::SetSaveEnabled, &PropComponent::SetCanSaveChildren, &PropComponent::SetSpawnSource,
         &PropComponent::TryPlaySpawnVfx, &PropComponent::TryPlayVfx)

}  // namespace Corvane::World
