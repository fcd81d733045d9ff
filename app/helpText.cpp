/*
 * Puts together the text that tells how to start the program: the fixed usage lines, then the
 * table of pages from knownPages, then the rooms found in the local service's folder. Both tables
 * go through row, which lines up their second column. The folder is read afresh on each call, so
 * the list follows what is there.
 */
#include "app/helpText.h"

#include <algorithm>

#include "app/knownPages.h"
#include "app/room/knownRooms.h"
#include "desktop/findFolder.h"
#include "platform/values/Text.h"

namespace kx {
namespace {

constexpr std::string_view Usage = R"(Opens a page in a window, or takes pictures of pages.

  ./run                             a room
  ./run hall                        the hall, from where doors lead everywhere
  ./run room roomid=1101            another room
  ./run --pictures DIR hall live    visits pages without a window and leaves pictures in DIR
  ./run --pictures DIR all          the same for all pages
  ./run --pictures DIR --screen 800x1000 --dark hall
                                    the same on an unfolded phone, in the dark look

In the window Esc goes back, and the right button or F1 opens a menu.
)";

std::string row(std::string_view name, std::string_view text) {
  // Counted after the indent of two: "hall" gets 20 spaces. A name of 23 characters or more still
  // gets one, because min keeps the unsigned subtraction from wrapping round.
  constexpr std::size_t Column = 24;
  return "  " + std::string(name) + std::string(Column - std::min(name.size(), Column - 1), ' ') + std::string(text) +
         '\n';
}

// The name of a file such as "1101_werewolf_6.json" says what the room is for.
std::string rooms() {
  std::string all;
  for (const KnownRoom& room : knownRooms(findFolder("local_service/data/rooms").toStdString())) {
    if (!room.hasPeople) continue;
    // Skips the id and the underscore behind it, five characters for "1101". The min keeps substr
    // from throwing when the file's name is no longer than the id.
    const std::string kind = room.file.substr(std::min(room.id.size() + 1, room.file.size()));
    all += row(room.id, replaced(kind, "_", " ") + ": " + room.info["room_name"].text());
  }
  return all;
}

}  // namespace

std::string helpText() {
  std::string text(Usage);
  text += "\nPages\n";
  for (const KnownPage& page : knownPages()) text += row(page.name, page.shows);
  return text + "\nRooms, for roomid\n" + rooms();
}

}  // namespace kx
