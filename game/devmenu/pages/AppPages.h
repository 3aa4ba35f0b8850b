#pragma once

#include "game/devmenu/framework/DeveloperMenuPage.h"
#include "game/util/SimpleTimer.h"

// Facts about the application and what it runs on.
namespace Corvane::World {

using namespace DeveloperMenu;

/// Pace, frame rate, memory, sound, and ways to end the program.
class GeneralPage : public DeveloperMenuPage {
 public:
  GeneralPage() : DeveloperMenuPage("General") {}

 protected:
  void Build() override;

 private:
  void AddCrashButtons();
  void AddCrashButton(const std::string& kind, void (*endProcess)());
  static void ForceGarbageCollection();
  static void ResetAndQuit();
};

class AppInfoPage : public DeveloperMenuPage, public IDeveloperMenuUpdate {
 public:
  using DeveloperMenuPage::DeveloperMenuPage;

  void Update() override;

 protected:
  void Build() override;

 private:
  Shared<DeveloperMenuLabel> _sessionIdLabel;
  Shared<DeveloperMenuLabel> _currentSessionDuration;
};

/// Is built anew twice a second.
class DeviceInfoPage : public DeveloperMenuPage, public IDeveloperMenuUpdate {
 public:
  explicit DeviceInfoPage(std::string name);

  void Update() override;

 protected:
  void Build() override;

 private:
  void AddScreen();
  void AddGraphics();
  void DumpCpuInfo();
  void AddMemory();

  SimpleTimer _timer;
};

}  // namespace Corvane::World
