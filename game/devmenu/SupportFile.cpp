#include "game/devmenu/SupportFile.h"

#include "engine/device/Files.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/devmenu/framework/FloatingText.h"
#include "game/shell/util/MailSender.h"

namespace Corvane::World {

void SaveForSupport(const std::string& name, std::string_view bytes) {
  const auto messages = DeveloperMenu::DeveloperMenuComponent::Instance()->GetFloatingTextComponent();
  try {
    WriteFile(std::filesystem::path(MailSender::GetQaFileDirectory()) / name, bytes);
  } catch (const FileError&) {
    messages->DisplayText("Could not write " + name, {.TextColor = Color::Red});
    throw;
  }
  messages->DisplayText("Saved " + name);
}

}  // namespace Corvane::World
