#include "game/devmenu/pages/HomePage.h"

#include "game/shell/util/MailSender.h"

namespace Corvane::World {

void HomePage::Build() {
  AddButton("Send Logs", [] { MailSender::SendLogs(); });
}

}  // namespace Corvane::World
