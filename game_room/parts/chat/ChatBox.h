#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "game_room/parts/chat/ChatCell.h"
#include "game_room/parts/chat/ChatLine.h"
#include "platform/views/Geometry.h"
#include "platform/views/StyledText.h"

namespace kx::room {

class RoomContext;

// What a look may depend on besides its line.
struct ChatFacts {
  RoomContext& room;
  double width;                                        // of the list
  std::function<void(const ChatCell& tapped)> report;  // for whoever holds the chat
};

// How a line in a plain box looks: all kinds but those of users and votes. It is worked out when the line comes on the
// screen; the cell only sets it.
struct ChatBox {
  Color back = black(0.29);
  double corner = 14;
  std::string ground;                 // a picture behind the text
  double leastWidth = 0, height = 0;  // 0: as the text

  StyledText text;
  Insets margins{7, 2, 7, 2};  // around it
  Color color = white(0.6);
  double size = 14;
  Weight weight = Weight::Bold;
  double leastHeight = 24;
  int lines = 0;  // at most; 0: any number
  Align align = Align::Start;

  struct Picture {
    std::string address;  // empty: none
    Size size;
    double edge = 0;  // from its side of the box
    double top = -1;  // below 0: centred
    bool round = false;
  };
  Picture lead, tail;
  std::string badge;  // a small golden pill before the text
  struct Button {
    std::string text;  // empty: none
    Color color, back;
    double width = 44, height = 25;
    double edge = 9;  // from the right of the box
  };
  Button button;

  std::string wish;                        // what a tap joins or enters; empty: it only shows something
  std::function<void()> tap, hold, press;  // the line; the button
  std::function<void()> follow;            // the last run of the text: a link
};

ChatBox chatBox(const ChatLinePtr& line, const ChatFacts& facts);

}  // namespace kx::room
