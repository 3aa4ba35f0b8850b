/*
 * Writes the files in their order into the mail sender's directory and stops at the first failure,
 * so those before it stay written.
 */
#include "game/devmenu/SupportFile.h"

#include "engine/device/Files.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/devmenu/framework/FloatingText.h"
#include "game/platform/support/MailSender.h"

namespace Corvane::World {

void SaveForSupport(std::initializer_list<SupportFile> files) {
  const auto messages = DeveloperMenu::DeveloperMenuComponent::Instance()->GetFloatingTextComponent();
  for (const SupportFile& file : files) {
    try {
      WriteFile(std::filesystem::path(MailSender::GetQaFileDirectory()) / file.Name, file.Bytes);
    } catch (const FileError&) {
      messages->DisplayText("Could not write " + file.Name, {.TextColor = Color::Red});
      // Passes the same error on, and so the message of success below is skipped.
      throw;
    }
  }
  // Reads the first file, so the list must not be empty.
  messages->DisplayText("Saved " + files.begin()->Name);
}

}  // namespace Corvane::World
