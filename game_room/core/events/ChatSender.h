#pragma once
#include <string>

#include "foundation/people/Person.h"
#include "platform/values/Value.h"

namespace kx::room {

// Pictures, or a colour, around a user's lines; empty: as usual.
struct ChatBubble {
  std::string border, diamond;                // in the chat
  std::string barrageBorder, barrageDiamond;  // around a line that flies
  std::string textColor;
};
// A small tag below a line.
struct ChatTail {
  std::string text, icon, textColor, backColor;
};
struct GiftMedal {
  int level = 0;  // 0: the user has none
  int type = 0;   // 1: a picture, else an animation
  std::string icon, svga;
};

// The user who speaks or comes in, with everything that decorates his name. `senderOf` reads it from each kind of
// record.
struct ChatSender : Person {
  int role = 0;  // in this room: 2 its owner, 1 a manager
  int fortune = 0;
  std::string fortuneIcon;
  bool hiddenFortune = false;
  int charmLevel = 0, nobleLevel = 0, superKingRank = 0;
  int flushLevel = 0;
  std::string flushIcon;
  GiftMedal medal;
  ChatBubble bubble;
  ChatTail tail;
  std::string nameColors;   // a list as JSON: the name runs through them
  Value family, headFrame;  // as their views take them
};

}  // namespace kx::room
