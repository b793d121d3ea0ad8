#pragma once

#include "Reuse/Messages/Messages.h"
#include "platform/shell/desktop.h"

namespace ZRReuse {

// Hands the message to the user's mail program, or tells the user that none took it.
inline void SendMailByMAPI(const platform::Mail& mail) {
  if (platform::ComposeMail(mail)) return;
  ShowErrorMessage(u"Startup email application failed, can't send email!");
}

}  // namespace ZRReuse
