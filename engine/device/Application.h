#pragma once

#include "engine/core/Event.h"
#include "engine/core/Names.h"
#include "engine/core/Task.h"

namespace Engine {

/// The program as the system sees it: the notices that it gets, and its wishes. Every handler runs behind a barrier.
class Application {
 public:
  static Event<> OnLowMemory;
  /// Raised after the scene has heard of a pause. The program may never wake again: what must last goes to the disk.
  static Event<> OnSuspending;
  /// Raised once, while the scene is still whole.
  static Event<> OnQuitting;
  /// For whoever keeps something that can be made again.
  static Event<> OnReleasingCaches;

  /// Asks the program to end after this frame.
  static void Quit();
  static bool IsQuitRequested();

  /// Frames a second; 0 or less for the display's own rate.
  static int GetTargetFrameRate();
  static void SetTargetFrameRate(int rate);

  /// Frees what can be made again and isn't in use. Ends in the next frame, and never fails.
  static Task<> ReleaseUnreferencedAssets();

  // For whoever runs the frames. What throws before the first scene ends the program with its message.
  static void NotifyBeforeFirstScene();
  static void NotifyLowMemory();
  static void NotifySuspending();
  static void NotifyQuitting();

  static bool AddBeforeFirstScene(void (*function)());
  static void Reset();
};

}  // namespace Engine

/// In a .cpp: `BEFORE_FIRST_SCENE(&SafeAreaOffsets::Init)`. These functions must not depend on their order.
#define BEFORE_FIRST_SCENE(...) \
  static const bool JOIN(beforeFirstScene, __COUNTER__) = ::Engine::Application::AddBeforeFirstScene(__VA_ARGS__);
