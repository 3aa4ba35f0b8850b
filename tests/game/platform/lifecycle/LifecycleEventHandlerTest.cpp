#include "game/platform/lifecycle/LifecycleEventHandler.h"

#include "tests/support/Test.h"

namespace Corvane::Enterprise {

TEST("A lifecycle pass runs what was registered before it, and one that failed leaves nothing behind") {
  std::string heard;
  bool fails = true;
  LifecycleEventHandler::RegisterOnPause([&] { heard += "P"; });
  LifecycleEventHandler::RegisterOnResume([&] { heard += "R"; });
  LifecycleEventHandler::RegisterOnUpdate(nullptr);
  LifecycleEventHandler::RegisterOnUpdate([&] {
    LifecycleEventHandler::RegisterOnUpdate([&] { heard += "n"; });
    heard += "a";
    if (std::exchange(fails, false)) throw Engine::InvalidOperationError();
  });
  LifecycleEventHandler::RegisterOnUpdate([&] { heard += "b"; });

  CHECK_THROWS_AS(LifecycleEventHandler::TriggerOnUpdateActions(), Engine::InvalidOperationError);
  LifecycleEventHandler::TriggerOnPauseActions();
  LifecycleEventHandler::TriggerOnUpdateActions();
  LifecycleEventHandler::TriggerOnResumeActions();
  CHECK(heard == "aPabnR");
}

}  // namespace Corvane::Enterprise
