#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostImageView.h"

namespace kx {

class HostHttpClient;
class PageHost;
class PopoverContainerView;
class ServiceClient;
struct ApiReply;
struct Operation;

// Told to all pages when the user has made a room, on whichever of them: "gotoStr" leads there.
inline constexpr std::string_view NewRoomMade = "NTF_KX_NEW_ROOM_MADE";

struct NewRoom {
  std::string title, head;  // filled in from the start
  Value mode = "", subMode = "";
  std::string source = "click_room_build";
};

// What the sheet needs of the package that opens it.
struct NewRoomServices {
  PageHost& page;
  const ServiceClient& api;
  const Operation &before, &create;  // checks whether the user may open a room; opens it
  std::string uploads, phonePage;    // where covers go, and where a telephone number is given
  std::function<void(const std::string& gotoText)> open;
};

// The sheet in which a new room gets its cover and its name. The server says first whether the user may open one.
class KXWolfGameCreateRoomView {
 public:
  KXWolfGameCreateRoomView(PopoverContainerView& sheet, NewRoomServices services, const NewRoom& room);
  ~KXWolfGameCreateRoomView();

 private:
  void build(HostView& panel);
  void rise(double to);  // above the keyboard
  void pickCover();
  void upload(const std::string& file);
  void getCertificationStatus();
  void realCreate(const std::string& name);
  void refused(int code);

  const NewRoomServices m_services;
  PopoverContainerView& m_sheet;
  const NewRoom m_room;
  std::string m_cover;  // as the server knows it
  bool m_coverFailed = false, m_isUploading = false;
  double m_risen = 0;
  std::unique_ptr<HostHttpClient> m_uploads;
  Ref<HostImageView> m_picture;
  Ref<HostEditText> m_name;
  Lifetime m_life, m_pick;
  Lifetime m_making;  // as long as the user waits for his room
  Lifetime m_upload;  // of the cover that is shown
};

// Above the page.
void openNewRoomSheet(NewRoomServices services, const NewRoom& room);

}  // namespace kx
