/*
 * Checks which callbacks a lifecycle pass runs, by letting each append a letter to one text.
 */
#include "game/platform/lifecycle/LifecycleEventHandler.h"

#include "engine/core/Shared.h"
#include "tests/support/Test.h"

namespace Corvane::Enterprise {

TEST("A lifecycle pass runs what was registered before it, and has an owner still, also after one that failed") {
  std::string heard;
  bool fails = true;
  struct Service : SharedObject {};
  auto owner = MakeShared<Service>();
  LifecycleEventHandler::RegisterOnPause(&*owner, [&] { heard += "P"; });
  LifecycleEventHandler::RegisterOnResume(&*owner, [&] { heard += "R"; });
  LifecycleEventHandler::RegisterOnUpdate(&*owner, [&] {
    // Registered during a pass, so it waits for the next one. The first pass stops at the throw
    // after "a", then comes "P". The second runs "a", "b" and the "n" left from the first pass,
    // and "R" ends "aPabnR".
    LifecycleEventHandler::RegisterOnUpdate(&*owner, [&] { heard += "n"; });
    heard += "a";
    if (std::exchange(fails, false)) throw Engine::InvalidOperationError();
  });
  LifecycleEventHandler::RegisterOnUpdate(&*owner, [&] { heard += "b"; });

  CHECK_THROWS_AS(LifecycleEventHandler::TriggerOnUpdateActions(), Engine::InvalidOperationError);
  LifecycleEventHandler::TriggerOnPauseActions();
  LifecycleEventHandler::TriggerOnUpdateActions();
  LifecycleEventHandler::TriggerOnResumeActions();
  CHECK(heard == "aPabnR");

  // The callbacks were registered with a plain pointer, which doesn't keep the owner alive. Once
  // it is gone, its callbacks are silent.
  owner = nullptr;
  LifecycleEventHandler::TriggerOnPauseActions();
  CHECK(heard == "aPabnR");
}

}  // namespace Corvane::Enterprise
