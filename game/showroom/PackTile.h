#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::Showroom {

/// One pack of the phone's store: its price, or that it is owned or waits for payment.
class PackTile : public Component {
 public:
  enum class Stage { ForSale, Pending, Owned };

  const std::string& GetPackId() const { return _packId; }
  void SetPrice(const std::string& price);
  void SetStage(Stage stage);

 private:
  void Buy();

  std::string _packId;
  Ref<Label> _price;
  Ref<SceneObject> _tag;
  Ref<SceneObject> _ownedMark;
  Ref<SceneObject> _pendingMark;

  FIELDS(Component, _packId, _price, _tag, _ownedMark, _pendingMark)
};

}  // namespace Corvane::Showroom
