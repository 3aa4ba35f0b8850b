/*
 * Carries what the shop needs to know when it is opened: the entry point, a category or section to
 * jump to, and the state that follows it. Each constructor sets only part of this, and the member
 * defaults stand for the rest.
 */
#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "game/states/SceneSM.h"
#include "game/states/StateData.h"

namespace Corvane::World {

class IapShopCategory;

ENUM(ShopSection, None, DailyGifts, Subscription, Packs);

/// Where the shop was opened from, what it shows first, and where it leads back to.
struct IapShopStateData : StateData {
  explicit IapShopStateData(Text entryPointName) : EntryPointName(std::move(entryPointName)) {}
  // The section stays None here, so only the category says where to jump.
  IapShopStateData(Text entryPointName, Ref<IapShopCategory> category,
                   uint32_t exitStateId = SceneSM::Dialog::DefaultState, Shared<StateData> exitStateData = nullptr)
      : ShopCategoryToJumpTo(category),
        ExitStateId(exitStateId),
        ExitStateData(std::move(exitStateData)),
        EntryPointName(std::move(entryPointName)) {}
  // The exit keeps its defaults here: Dialog::DefaultState, with no data for it.
  IapShopStateData(Text entryPointName, ShopSection section, Ref<IapShopCategory> category)
      : ShopCategoryToJumpTo(category), SectionOfShopToJumpTo(section), EntryPointName(std::move(entryPointName)) {}

  Ref<IapShopCategory> ShopCategoryToJumpTo;
  ShopSection SectionOfShopToJumpTo = ShopSection::None;
  uint32_t ExitStateId = SceneSM::Dialog::DefaultState;
  Shared<StateData> ExitStateData;
  Text EntryPointName;  // for analytics
};

}  // namespace Corvane::World
