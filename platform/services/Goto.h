#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

// What a goto text asks for. There are two forms:
//   GotoAction        {"m":{"a":"goto_vela_page","t":"NimbusFeedPage.vela","prm":"{\"url\":\"...\"}"}}
//   GotoBracketText   [个人聊天|goto_chat|10001]
struct Goto {
  std::string action;
  std::string title;   // or the target's name
  Value params;        // the map that "prm" holds; of the bracket form the text after the second bar
  std::string source;  // the text itself

  // The page's script file when this opens one, such as "KXWolfMain.vela"; else empty.
  std::string page() const;
  // Different packages call their first page alike; an address may say which package it means. Empty: it doesn't.
  std::string package() const;
  // What the page is opened with: its parameters under "urlParams" and beside the other fields.
  Value pageParams() const;
};

// Nothing when the text has neither form.
std::optional<Goto> readGoto(std::string_view text);

}  // namespace kx
