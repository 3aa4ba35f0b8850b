/*
 * Drives the program turn by turn: system notices first, then a frame, then the wait until the
 * next is due. The focus, the pause and the cover are kept as separate flags, and each setter
 * returns early when nothing changes, so a repeated notice has no effect. Pause and cover share
 * one message to the scene and the sound, sent when the first of them begins and when the last
 * ends. Fingers are let go before the scene hears of any of it.
 */
#include "engine/run/MainLoop.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/device/Application.h"
#include "engine/device/WakeLock.h"
#include "engine/device/Window.h"
#include "engine/input/Input.h"
#include "engine/input/SystemEvents.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

struct MainLoopState {
  bool IsFocused = true;
  bool IsPaused = false;
  bool IsCovered = false;
  std::chrono::steady_clock::time_point FrameDue;
} mainLoop;

ON_RESET(Engine, [] { mainLoop = {}; })

void FollowSystemNotice(SystemNotice notice) {
  switch (notice) {
    case SystemNotice::Quit:
      return Application::Quit();
    case SystemNotice::LowMemory:
      return Application::NotifyLowMemory();
    case SystemNotice::Paused:
    case SystemNotice::Resumed:
      return MainLoop::SetIsPaused(notice == SystemNotice::Paused);
    case SystemNotice::FocusLost:
    case SystemNotice::FocusGained:
      return MainLoop::SetIsFocused(notice == SystemNotice::FocusGained);
  }
}

void WaitUntilFrameIsDue() {
  const int target = Application::GetTargetFrameRate();
  // At 60 frames a second this is 16,666,666 nanoseconds. A target of 0 or less means the
  // display's own rate.
  const std::chrono::nanoseconds length(static_cast<int64_t>(1e9 / (target > 0 ? target : Window::GetRefreshRate())));
  // Counts from the last due time and not from now, so small delays don't add up. A frame that
  // took too long moves the due time to now, and no burst follows to catch up. With a length of 16
  // and the last frame due at 100, work done by 110 waits until 116, and work done at 130 goes on
  // at once.
  mainLoop.FrameDue = std::max(mainLoop.FrameDue + length, std::chrono::steady_clock::now());
  std::this_thread::sleep_until(mainLoop.FrameDue);
}

/// What fingers carry is put down now, because the application may never wake again.
void LiftAllFingers() {
  // The touches may still show as down after this. A frame then has to run for the scene to see
  // them lifted.
  InputFeed::LetGoOfEverything();
  const auto isDown = [](const Touch& touch) { return !touch.IsLifted(); };
  if (std::ranges::any_of(Input::GetTouches(), isDown)) Frame::Run();
}

void TellSceneAndSoundPaused(bool isPaused) {
  Audio::SetIsPaused(isPaused);
  Scene::TellPaused(isPaused);
}

}  // namespace

void MainLoop::Turn() {
  if (!Window::IsHeadless()) std::ranges::for_each(ReadSystemEvents(), &FollowSystemNotice);
  // Notices are read even during a pause, because the one that ends it comes that way.
  if (!mainLoop.IsPaused) Frame::Run();
  if (!Clock::IsVirtual()) WaitUntilFrameIsDue();
}

void MainLoop::SetIsFocused(bool isFocused) {
  if (mainLoop.IsFocused == isFocused) return;

  mainLoop.IsFocused = isFocused;
  if (!isFocused) LiftAllFingers();
  Scene::TellFocused(isFocused);
}

void MainLoop::SetIsPaused(bool isPaused) {
  if (mainLoop.IsPaused == isPaused) return;

  // Has to come before the flag and the messages, while the scene is still awake to handle the
  // lifted fingers.
  if (isPaused) LiftAllFingers();
  mainLoop.IsPaused = isPaused;
  // Under a cover the scene is paused already. When the application pauses and resumes beneath it,
  // the scene hears nothing until the cover goes.
  if (!mainLoop.IsCovered) TellSceneAndSoundPaused(isPaused);
  if (isPaused) Application::NotifySuspending();
  WakeLock::SetIsProgramPaused(isPaused);  // last, for a display that has gone ends the program here
}

void MainLoop::SetIsCovered(bool isCovered) {
  if (mainLoop.IsCovered == isCovered) return;

  mainLoop.IsCovered = isCovered;
  // Runs no frame of its own, since the call may come from inside one.
  if (isCovered) InputFeed::LetGoOfEverything();
  if (!mainLoop.IsPaused) TellSceneAndSoundPaused(isCovered);
}

}  // namespace Engine
