/*
 * Reports what the driver says about itself, and can load the driver's libraries ahead of time on
 * another thread. The questions to OpenGL go through two helpers that require a context first,
 * while GetTextureMemory just reads the count that GpuTexture keeps. LoadAhead needs no context.
 * It returns a std::jthread, which joins when destroyed, so dropping the result at once waits for
 * the loading.
 */
#include "engine/graphics/GraphicsDevice.h"

#include <dlfcn.h>
#include <epoxy/egl.h>
#include <epoxy/gl.h>

#include "engine/device/Window.h"
#include "engine/graphics/gl/GpuTexture.h"

namespace Engine {
namespace {

std::string AskDriverForText(GLenum name) {
  Window::RequireContext();
  const GLubyte* text = glGetString(name);
  // The driver returns null on an error, from which a std::string can't be made.
  return text ? reinterpret_cast<const char*>(text) : "";
}

int AskDriverForNumber(GLenum name) {
  Window::RequireContext();
  GLint number = 0;
  glGetIntegerv(name, &number);
  return number;
}

/// Opens the libraries in which the first call to OpenGL looks up all functions.
void LoadFunctions() {
  // The handles are never closed, so the libraries stay loaded for later lookups. One that isn't
  // there is passed over.
  for (const char* library : {"libGLESv2.so.2", "libGL.so.1"}) dlopen(library, RTLD_LAZY | RTLD_LOCAL);
}

/// The same display that the context will ask for: the first device that answers.
void LoadOffscreenDriver() {
  if (!epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_EXT_platform_device")) return;

  EGLDeviceEXT devices[8];
  EGLint count = 0;
  if (!eglQueryDevicesEXT(std::size(devices), devices, &count)) return;
  for (EGLint device = 0; device < count; ++device) {
    const EGLDisplay display = eglGetPlatformDisplayEXT(EGL_PLATFORM_DEVICE_EXT, devices[device], nullptr);
    // The display stays initialized, which is the slow part that this does ahead.
    if (display != EGL_NO_DISPLAY && eglInitialize(display, nullptr, nullptr)) return;
  }
}

}  // namespace

std::jthread GraphicsDevice::LoadAhead() {
  return std::jthread([] {
    LoadOffscreenDriver();
    LoadFunctions();
  });
}

std::string GraphicsDevice::GetName() { return AskDriverForText(GL_RENDERER); }

std::string GraphicsDevice::GetVendor() { return AskDriverForText(GL_VENDOR); }

std::string GraphicsDevice::GetVersion() { return AskDriverForText(GL_VERSION); }

std::string GraphicsDevice::GetExtensions() { return AskDriverForText(GL_EXTENSIONS); }

int GraphicsDevice::GetMemorySize() {
  // Without this extension the number can't be asked for, and 0 stands for unknown. The driver
  // counts in kilobytes, so 8388608 becomes 8192 megabytes.
  if (GetExtensions().find("GL_NVX_gpu_memory_info") == std::string::npos) return 0;
  return AskDriverForNumber(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX) / 1024;
}

size_t GraphicsDevice::GetTextureMemory() { return GpuTexture::GetTotalSize(); }

int GraphicsDevice::GetMaximumTextureSize() { return AskDriverForNumber(GL_MAX_TEXTURE_SIZE); }

int GraphicsDevice::GetShaderLevel() {
  // Version 3.2 becomes 32.
  return AskDriverForNumber(GL_MAJOR_VERSION) * 10 + AskDriverForNumber(GL_MINOR_VERSION);
}

}  // namespace Engine
