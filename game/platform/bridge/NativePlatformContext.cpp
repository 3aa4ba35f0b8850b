/*
 * Builds one set of plug-ins and holds it in static fields until Reset. Two are plain shared
 * objects; the others are components on two scene objects under a common root, one for the bulk of
 * them and one for news. Init only builds, and StartSendingMessages is the separate step that
 * calls the phone, which leaves room between the two for subscribing.
 */
#include "game/platform/bridge/NativePlatformContext.h"

#include <utility>

#include "engine/core/Frame.h"
#include "engine/scene/Transform.h"
#include "game/platform/bridge/AndroidPluginManager.h"
#include "game/platform/plugins/AdPlugin.h"
#include "game/platform/plugins/AntiAddictionPlugin.h"
#include "game/platform/plugins/BigQueryPlugin.h"
#include "game/platform/plugins/CompliancePlugin.h"
#include "game/platform/plugins/CrossPromoPlugin.h"
#include "game/platform/plugins/DeepLinkPlugin.h"
#include "game/platform/plugins/DialogsPlugin.h"
#include "game/platform/plugins/DisplayObstructionsPlugin.h"
#include "game/platform/plugins/EmailPlugin.h"
#include "game/platform/plugins/GameCenterPlugin.h"
#include "game/platform/plugins/GridPlugin.h"
#include "game/platform/plugins/ICloudPlugin.h"
#include "game/platform/plugins/LoadingScreenPlugin.h"
#include "game/platform/plugins/LocalNotificationPlugin.h"
#include "game/platform/plugins/NetworkPlugin.h"
#include "game/platform/plugins/NewsPlugin.h"
#include "game/platform/plugins/PermissionPlugin.h"
#include "game/platform/plugins/RestorePlugin.h"
#include "game/platform/plugins/StorePlugin.h"
#include "game/platform/plugins/UserSupportPlugin.h"
#include "game/platform/plugins/VideoAdPlugin.h"
#include "game/platform/plugins/VideoGalleryPlugin.h"
#include "native/Phone.h"

namespace Corvane::Enterprise {

bool NativePlatformContext::_inited = false;
NativePlatformContext::Plugins NativePlatformContext::_plugins;

void NativePlatformContext::Init() {
  // The flag is raised before anything is made, so a plug-in whose construction leads back to Init
  // doesn't start a second set.
  if (std::exchange(_inited, true)) return;

  _plugins.BigQuery = MakeShared<BigQueryPlugin>();
  _plugins.Restore = MakeShared<RestorePlugin>();

  const Ref<SceneObject> root = SceneObject::Create("NativePlatformBinding");
  // Said of the root alone: both objects below are its children and stay with it.
  root->KeepAcrossScenes();

  // The name comes from the phone's own constant, not from a literal here, so the two can't drift
  // apart.
  const Ref<SceneObject> receivers = SceneObject::Create(Native::Phone::MessageObject, root->GetTransform());
  // The fields fill from top to bottom. A plug-in that asks this class for another while it is
  // being made gets none for those further down: StorePlugin would find Grid, but not yet Network.
  _plugins.Grid = receivers->AddComponent<GridPlugin>();
  _plugins.Dialogs = receivers->AddComponent<DialogsPlugin>();
  _plugins.Ad = receivers->AddComponent<AdPlugin>();
  _plugins.LocalNotification = receivers->AddComponent<LocalNotificationPlugin>();
  _plugins.VideoAd = receivers->AddComponent<VideoAdPlugin>();
  _plugins.VideoGallery = receivers->AddComponent<VideoGalleryPlugin>();
  _plugins.GameCenter = receivers->AddComponent<GameCenterPlugin>();
  _plugins.Permission = receivers->AddComponent<PermissionPlugin>();
  _plugins.UserSupport = receivers->AddComponent<UserSupportPlugin>();
  _plugins.AntiAddiction = receivers->AddComponent<AntiAddictionPlugin>();
  _plugins.DisplayObstructions = receivers->AddComponent<DisplayObstructionsPlugin>();
  _plugins.ICloud = receivers->AddComponent<ICloudPlugin>();
  _plugins.Email = receivers->AddComponent<EmailPlugin>();
  _plugins.Compliance = receivers->AddComponent<CompliancePlugin>();
  _plugins.LoadingScreen = receivers->AddComponent<LoadingScreenPlugin>();
  _plugins.Store = receivers->AddComponent<StorePlugin>();
  _plugins.Network = receivers->AddComponent<NetworkPlugin>();
  _plugins.DeepLink = receivers->AddComponent<DeepLinkPlugin>();
  _plugins.CrossPromo = receivers->AddComponent<CrossPromoPlugin>();

  _plugins.News = SceneObject::Create("PromoNewsPlugin", root->GetTransform())->AddComponent<NewsPlugin>();
}

void NativePlatformContext::StartSendingMessages() {
  AndroidPluginManager::Instance().ActivityCall("readyToReceiveMessages");
}

// Clearing the flag together with the handles lets a later Init build a full new set. Plug-ins put
// in by a setter are dropped as well.
void NativePlatformContext::Reset() {
  _inited = false;
  _plugins = {};
}

ON_RESET(Engine, &NativePlatformContext::Reset)

}  // namespace Corvane::Enterprise
