/*
 * Static registry through which the game reaches its platform plug-ins by interface. Init fills
 * one private struct, the getters copy handles out of it, the setters swap single entries, and
 * Reset empties it. No lock guards this state, so Init, the setters and Reset must not overlap
 * with other calls from another thread. A new plug-in needs a field, a getter, a setter and a line
 * in Init; Reset covers it without a change.
 */
#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

// Declared and not included, so that a change to one plug-in's interface doesn't rebuild everyone
// who includes this header. A caller that uses a plug-in includes the header of its interface.
class IAdPlugin;
class IAntiAddictionPlugin;
class IBigQueryPlugin;
class ICompliancePlugin;
class ICrossPromoPlugin;
class IDeepLinkPlugin;
class IDialogsPlugin;
class IDisplayObstructionsPlugin;
class IEmailPlugin;
class IGameCenterPlugin;
class IGridPlugin;
class IICloudPlugin;
class ILoadingScreenPlugin;
class ILocalNotificationPlugin;
class INetworkPlugin;
class INewsPlugin;
class IPermissionPlugin;
class IRestorePlugin;
class IStorePlugin;
class IUserSupportPlugin;
class IVideoAdPlugin;
class IVideoGalleryPlugin;

/// Makes the plug-ins, puts those that receive the phone's messages on objects that outlast every scene, and hands
/// them out. All are none before Init.
class NativePlatformContext {
 public:
  /// Later calls do nothing. The phone is not called.
  static void Init();
  /// Once everybody has subscribed: until then the phone holds its messages back.
  static void StartSendingMessages();

  // Each getter returns a copy of the handle as it is now. A caller that keeps one doesn't notice
  // a later setter call: after `auto ad = GetAdPlugin()` and `SetAdPlugin(other)`, `ad` still
  // names the first plug-in. Ask again where a replacement has to count.
  static Ref<IAdPlugin> GetAdPlugin() { return _plugins.Ad; }
  static Ref<IAntiAddictionPlugin> GetAntiAddictionPlugin() { return _plugins.AntiAddiction; }
  // Shared where most are Ref, because Init makes this one with MakeShared and not as a component
  // of a scene object. The handle itself keeps it alive.
  static Shared<IBigQueryPlugin> GetBigQueryPlugin() { return _plugins.BigQuery; }
  static Ref<ICompliancePlugin> GetCompliancePlugin() { return _plugins.Compliance; }
  static Ref<ICrossPromoPlugin> GetCrossPromoPlugin() { return _plugins.CrossPromo; }
  static Ref<IDeepLinkPlugin> GetDeepLinkPlugin() { return _plugins.DeepLink; }
  static Ref<IDialogsPlugin> GetDialogsPlugin() { return _plugins.Dialogs; }
  static Ref<IDisplayObstructionsPlugin> GetDisplayObstructionsPlugin() { return _plugins.DisplayObstructions; }
  static Ref<IEmailPlugin> GetEmailPlugin() { return _plugins.Email; }
  static Ref<IGameCenterPlugin> GetGameCenterPlugin() { return _plugins.GameCenter; }
  static Ref<IGridPlugin> GetGridPlugin() { return _plugins.Grid; }
  static Ref<IICloudPlugin> GetICloudPlugin() { return _plugins.ICloud; }
  static Ref<ILoadingScreenPlugin> GetLoadingScreenPlugin() { return _plugins.LoadingScreen; }
  static Ref<ILocalNotificationPlugin> GetLocalNotificationPlugin() { return _plugins.LocalNotification; }
  static Ref<INetworkPlugin> GetNetworkPlugin() { return _plugins.Network; }
  static Ref<INewsPlugin> GetNewsPlugin() { return _plugins.News; }
  static Ref<IPermissionPlugin> GetPermissionPlugin() { return _plugins.Permission; }
  // Shared for the same reason as GetBigQueryPlugin.
  static Shared<IRestorePlugin> GetRestorePlugin() { return _plugins.Restore; }
  static Ref<IStorePlugin> GetStorePlugin() { return _plugins.Store; }
  static Ref<IUserSupportPlugin> GetUserSupportPlugin() { return _plugins.UserSupport; }
  static Ref<IVideoAdPlugin> GetVideoAdPlugin() { return _plugins.VideoAd; }
  static Ref<IVideoGalleryPlugin> GetVideoGalleryPlugin() { return _plugins.VideoGallery; }

  // After Init, which sets them all. The phone's messages still go to the components that it made.
  static void SetAdPlugin(Ref<IAdPlugin> plugin) { _plugins.Ad = plugin; }
  // The setters check nothing: an empty handle is stored too, and the getter then returns none.
  // Subscriptions made on the former plug-in are not carried over to the new one.
  static void SetAntiAddictionPlugin(Ref<IAntiAddictionPlugin> plugin) { _plugins.AntiAddiction = plugin; }
  static void SetBigQueryPlugin(Shared<IBigQueryPlugin> plugin) { _plugins.BigQuery = plugin; }
  static void SetCompliancePlugin(Ref<ICompliancePlugin> plugin) { _plugins.Compliance = plugin; }
  static void SetCrossPromoPlugin(Ref<ICrossPromoPlugin> plugin) { _plugins.CrossPromo = plugin; }
  static void SetDeepLinkPlugin(Ref<IDeepLinkPlugin> plugin) { _plugins.DeepLink = plugin; }
  static void SetDialogsPlugin(Ref<IDialogsPlugin> plugin) { _plugins.Dialogs = plugin; }
  static void SetDisplayObstructionsPlugin(Ref<IDisplayObstructionsPlugin> plugin) {
    _plugins.DisplayObstructions = plugin;
  }
  static void SetEmailPlugin(Ref<IEmailPlugin> plugin) { _plugins.Email = plugin; }
  static void SetGameCenterPlugin(Ref<IGameCenterPlugin> plugin) { _plugins.GameCenter = plugin; }
  static void SetGridPlugin(Ref<IGridPlugin> plugin) { _plugins.Grid = plugin; }
  static void SetICloudPlugin(Ref<IICloudPlugin> plugin) { _plugins.ICloud = plugin; }
  static void SetLoadingScreenPlugin(Ref<ILoadingScreenPlugin> plugin) { _plugins.LoadingScreen = plugin; }
  static void SetLocalNotificationPlugin(Ref<ILocalNotificationPlugin> plugin) { _plugins.LocalNotification = plugin; }
  static void SetNetworkPlugin(Ref<INetworkPlugin> plugin) { _plugins.Network = plugin; }
  static void SetNewsPlugin(Ref<INewsPlugin> plugin) { _plugins.News = plugin; }
  static void SetPermissionPlugin(Ref<IPermissionPlugin> plugin) { _plugins.Permission = plugin; }
  // Drops this class's share of the former plug-in, which lives on while somebody else holds it.
  static void SetRestorePlugin(Shared<IRestorePlugin> plugin) { _plugins.Restore = plugin; }
  static void SetStorePlugin(Ref<IStorePlugin> plugin) { _plugins.Store = plugin; }
  static void SetUserSupportPlugin(Ref<IUserSupportPlugin> plugin) { _plugins.UserSupport = plugin; }
  static void SetVideoAdPlugin(Ref<IVideoAdPlugin> plugin) { _plugins.VideoAd = plugin; }
  static void SetVideoGalleryPlugin(Ref<IVideoGalleryPlugin> plugin) { _plugins.VideoGallery = plugin; }

  // Afterwards the getters return none, and Init can run again. Handles that callers have kept are
  // not cleared.
  static void Reset();

 private:
  // One struct for all the handles, so that Reset can empty them with a single assignment and
  // can't forget one that is added later.
  struct Plugins {
    Ref<IAdPlugin> Ad;
    Ref<IAntiAddictionPlugin> AntiAddiction;
    Shared<IBigQueryPlugin> BigQuery;
    Ref<ICompliancePlugin> Compliance;
    Ref<ICrossPromoPlugin> CrossPromo;
    Ref<IDeepLinkPlugin> DeepLink;
    Ref<IDialogsPlugin> Dialogs;
    Ref<IDisplayObstructionsPlugin> DisplayObstructions;
    Ref<IEmailPlugin> Email;
    Ref<IGameCenterPlugin> GameCenter;
    Ref<IGridPlugin> Grid;
    Ref<IICloudPlugin> ICloud;
    Ref<ILoadingScreenPlugin> LoadingScreen;
    Ref<ILocalNotificationPlugin> LocalNotification;
    Ref<INetworkPlugin> Network;
    Ref<INewsPlugin> News;
    Ref<IPermissionPlugin> Permission;
    Shared<IRestorePlugin> Restore;
    Ref<IStorePlugin> Store;
    Ref<IUserSupportPlugin> UserSupport;
    Ref<IVideoAdPlugin> VideoAd;
    Ref<IVideoGalleryPlugin> VideoGallery;
  };

  // A flag of its own, because the handles can't tell whether Init has run: a setter may fill one
  // before it or empty one after it.
  static bool _inited;
  static Plugins _plugins;
};

}  // namespace Corvane::Enterprise
