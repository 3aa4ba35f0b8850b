#pragma once

#include <cstdint>
#include <string>

#include "engine/core/List.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// One logical processor; the defaults describe one without a core.
struct ProcessorInfo {
  std::string _architectureName = "Unknown";
  int64_t _idRegister = 0;
  int64_t _maxFrequency = 0;  // Hz
  int64_t _coreId = -1;
  int64_t _clusterId = -1;
};

/// What the performance reports say about the device. What is unknown is 0 or empty.
struct DeviceInfo {
  std::string _deviceModel;
  int64_t _screenWidth = 0;
  int64_t _screenHeight = 0;
  double _screenDpi = 0;
  std::string _processorType;
  int64_t _cpuCoreCount = 0;
  int64_t _cpuFrequency = 0;  // MHz
  int64_t _totalMemory = 0;   // MB
  std::string _graphicsDeviceName;
  std::string _graphicsDeviceVersion;
  std::string _graphicsDeviceType;
  int64_t _graphicsMemory = 0;  // MB
  bool _isRenderingMultiThreaded = false;
  int64_t _graphicsShaderLevel = 0;
  int64_t _maximumTextureSize = 0;
  bool _supportInstancing = false;
  int64_t _wordSize = 0;  // bits
  std::string _socName;
  List<ProcessorInfo> _processors;
  std::string _openGLExtensions;
};

/// Describes the device when it is first asked, and keeps that description.
class DeviceManager {
 public:
  Shared<DeviceInfo> GetDeviceInfo();

 private:
  static DeviceInfo ResolveFixedDeviceInfo();

  Shared<DeviceInfo> _deviceInfo;
};

}  // namespace Corvane::Enterprise
