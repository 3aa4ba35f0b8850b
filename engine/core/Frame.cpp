/*
 * Runs the registered steps of a frame in the order of phases, and those of a reset in the order
 * of stages. Each goes through Barrier, and retired objects are freed after the last phase and
 * after each stage.
 */
#include "engine/core/Frame.h"

#include <map>

#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/core/Task.h"

namespace Engine {
namespace {

template <class Order>
std::multimap<Order, void (*)()>& StepsBy() {
  // Local, so that it exists when the static initializers of other source files register their
  // steps, in whatever order they run.
  static std::multimap<Order, void (*)()> steps;
  return steps;
}

void EndAllWaiting() {
  Background::Reset();
  TaskScheduler::CancelAll();
}

}  // namespace

void Frame::Run() {
  Clock::BeginFrame();
  TaskScheduler::BeginFrame();
  for (auto [phase, step] : StepsBy<FramePhase>()) Barrier(step);
  Object::FreeRetired();
}

void Frame::Reset() {
  // What ends may start new work, which must be over before the state that it uses goes.
  EndAllWaiting();
  for (auto [stage, reset] : StepsBy<ResetStage>()) {
    Barrier(reset);
    EndAllWaiting();
    Object::FreeRetired();
  }
  Object::FreeRetired();
}

bool Frame::AddStep(FramePhase phase, void (*step)()) {
  StepsBy<FramePhase>().emplace(phase, step);
  return true;
}

bool Frame::AddReset(ResetStage stage, void (*reset)()) {
  StepsBy<ResetStage>().emplace(stage, reset);
  return true;
}

}  // namespace Engine
