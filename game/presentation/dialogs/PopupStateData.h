#pragma once

#include <functional>

#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "game/states/StateData.h"

namespace Corvane::World {

ENUM(PopupStateType, Warning, InfoNoButton, InfoOneButton);

/// What the pop-up says and does. Its texts are localized already.
struct PopupStateData : StateData {
  PopupStateData() = default;
  explicit PopupStateData(Text descriptionText)
      : PopupType(PopupStateType::InfoNoButton), DescriptionText(std::move(descriptionText)) {}

  PopupStateType PopupType = PopupStateType::Warning;
  Text DescriptionText;
  Text AcceptButtonText;  // without one it says "OK"
  std::function<void()> AcceptAction;
  std::function<void()> CancelAction;
};

}  // namespace Corvane::World
