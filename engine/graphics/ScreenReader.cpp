/*
 * Opens a reading pass on the screen's target and starts the device copy within it, which Take
 * collects later.
 */
#include "engine/graphics/ScreenReader.h"

#include "engine/graphics/Screen.h"
#include "engine/graphics/gl/GpuPass.h"

namespace Engine {

void ScreenReader::Copy() {
  GpuPass::BeginReading(Screen::GetTarget());
  _copy.Start();
}

}  // namespace Engine
