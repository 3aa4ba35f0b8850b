#pragma once

#include <optional>

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/states/StateData.h"

namespace Corvane::Enterprise {
class IDeepLinkPlugin;
}

namespace Corvane::World {

/// Follows the promoted event for which the store opened the game: "map-" and a map's id, "create-character-" and a
/// pack's id, or "shop". Anything else, and whatever can't be followed, counts as no link.
class DeepLinkManager : public SharedObject {
 public:
  /// None until the presentation system has started.
  static Shared<DeepLinkManager> Instance() { return _instance; }
  static void SetInstance(Shared<DeepLinkManager> instance) { _instance = std::move(instance); }

  DeepLinkManager(Ref<StateMachineManager> stateMachineManager, Ref<IDeepLinkPlugin> deepLinkPlugin)
      : _deepLinkPlugin(deepLinkPlugin), _stateMachineManager(stateMachineManager) {}

  /// Whether a change of screen was queued. It isn't while a dialog is open or a transition runs.
  bool TryHandleStoreEventStateTransition();
  void OnResume();
  Text GetEventId() const;

  /// For the developer menu: goes before the phone's, once, wherever it leads.
  const Text& GetEventIdDbg() const { return _eventIdDbg; }
  void SetEventIdDbg(Text eventId) { _eventIdDbg = std::move(eventId); }
  bool CanOpenDeepLinkOnAppResume() const { return _canOpenDeepLinkOnAppResume; }
  void SetCanOpenDeepLinkOnAppResume(bool can) { _canOpenDeepLinkOnAppResume = can; }

 private:
  struct Destination {
    uint32_t StateId;
    Shared<StateData> Data;
  };

  std::optional<Destination> FindDestination(std::string_view eventId) const;
  static std::optional<Destination> FindLocation(const Text& mapId);
  std::optional<Destination> OverWorldMap(uint32_t dialogId, Shared<StateData> dialogData) const;

  static inline Shared<DeepLinkManager> _instance;

  Ref<IDeepLinkPlugin> _deepLinkPlugin;
  Ref<StateMachineManager> _stateMachineManager;
  Text _eventIdDbg;
  bool _canOpenDeepLinkOnAppResume = false;
};

}  // namespace Corvane::World
