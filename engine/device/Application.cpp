#include "engine/device/Application.h"

#include <utility>
#include <vector>

#include "engine/core/Frame.h"
#include "engine/core/Log.h"

namespace Engine {
namespace {

struct ApplicationState {
  bool IsQuitRequested = false;
  bool HasToldQuitting = false;
  int TargetFrameRate = 0;
} applicationState;

std::vector<void (*)()>& FunctionsBeforeFirstScene() {
  static std::vector<void (*)()> functions;
  return functions;
}

}  // namespace

Event<> Application::OnLowMemory;
Event<> Application::OnSuspending;
Event<> Application::OnQuitting;
Event<> Application::OnReleasingCaches;

void Application::Quit() { applicationState.IsQuitRequested = true; }

bool Application::IsQuitRequested() { return applicationState.IsQuitRequested; }

int Application::GetTargetFrameRate() { return applicationState.TargetFrameRate; }

void Application::SetTargetFrameRate(int rate) { applicationState.TargetFrameRate = rate; }

Task<> Application::ReleaseUnreferencedAssets() {
  OnReleasingCaches.RaiseThrough(Barrier);
  // What the handlers have retired is freed at the end of this frame. The program keeps that memory: the next place
  // takes as much again, and the system would have to clear it first.
  co_await NextFrame();
}

void Application::NotifyBeforeFirstScene() {
  for (void (*function)() : FunctionsBeforeFirstScene()) function();
}

void Application::NotifyLowMemory() { OnLowMemory.RaiseThrough(Barrier); }

void Application::NotifySuspending() { OnSuspending.RaiseThrough(Barrier); }

void Application::NotifyQuitting() {
  if (!std::exchange(applicationState.HasToldQuitting, true)) OnQuitting.RaiseThrough(Barrier);
}

bool Application::AddBeforeFirstScene(void (*function)()) {
  FunctionsBeforeFirstScene().push_back(function);
  return true;
}

void Application::Reset() {
  for (Event<>* event : {&OnLowMemory, &OnSuspending, &OnQuitting, &OnReleasingCaches}) event->Clear();
  applicationState = {};
}

ON_RESET(Engine, &Application::Reset)

}  // namespace Engine
