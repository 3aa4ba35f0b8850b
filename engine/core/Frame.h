#pragma once

#include "engine/core/Names.h"

namespace Engine {

/// The parts of a frame, in their order. Before the first, the clock advances.
enum class FramePhase {
  Deliver,        // finished background work, posted continuations
  Messages,       // from the native layer
  Input,          // keys and touches
  PointerEvents,  // of the UI
  FixedUpdate,
  Update,  // first-frame callbacks, then Update
  Tasks,   // those that wait for the next frame
  Animators,
  Timelines,
  LateUpdate,
  Ending,  // of what was destroyed in this frame
  Layout,
  Sound,
  Draw,
  EndOfFrame,  // continuations
  Flush,       // what the frame changed goes to the disk; then memory is freed
};

/// The order in which static state is given up.
enum class ResetStage { Scene, Game, Assets, Engine };

/// Runs the steps that the rooms have brought by FRAME_STEP and ON_RESET.
class Frame {
 public:
  static void Run();

  /// Cancels all that waits and gives up all static state: when the program closes, and between tests.
  static void Reset();

  static bool AddStep(FramePhase phase, void (*step)());
  static bool AddReset(ResetStage stage, void (*reset)());
};

}  // namespace Engine

/// In a .cpp: `FRAME_STEP(Input, &Touches::Update)`. The steps of one phase must not depend on their order.
#define FRAME_STEP(phase, ...) \
  static const bool JOIN(frameStep, __COUNTER__) = ::Engine::Frame::AddStep(::Engine::FramePhase::phase, __VA_ARGS__);

/// In the .cpp of whatever has static state: `ON_RESET(Engine, &Touches::Reset)`.
#define ON_RESET(stage, ...) \
  static const bool JOIN(resetStep, __COUNTER__) = ::Engine::Frame::AddReset(::Engine::ResetStage::stage, __VA_ARGS__);
