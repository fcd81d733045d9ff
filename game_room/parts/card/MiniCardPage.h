#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "game_room/parts/card/KXWolfMiniCardDataProvider.h"
#include "game_room/parts/card/MiniCardData.h"
#include "platform/services/HostHttpClient.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {
class FilePreLoadUtil;
class PageHost;
}  // namespace kx

namespace kx::room {

// The page on which user cards open, as they see it. They know no room: what a page leaves out, it does not have.
struct MiniCardPage {
  MiniCardPage(PageHost& itsPage, FilePreLoadUtil& itsFiles, std::unique_ptr<HostHttpClient> http,
               KXWolfMiniCardDataProvider::Build build, std::string itsAppAddress)
      : page(itsPage),
        files(itsFiles),
        provider(itsPage, std::move(http), build),
        appAddress(std::move(itsAppAddress)) {}
  virtual ~MiniCardPage() = default;

  PageHost& page;
  FilePreLoadUtil& files;
  const KXWolfMiniCardDataProvider provider;
  const std::string appAddress;  // of the app's web pages

  virtual std::string pictureUrl(const std::string& idOrAddress) const = 0;
  virtual bool playsGame() const { return false; }     // there is no guest's seat in a game
  virtual bool sendsOwnGifts() const { return true; }  // one may give to oneself
  virtual bool isHost(const UserId& kanuid) const { return false; }
  virtual bool isInRoom() const { return false; }
  virtual bool isHall() const { return false; }         // whose cards know less
  virtual std::string guestName() const { return ""; }  // empty: his seat is free

  virtual void open(const std::string& gotoText) const;  // by default as any page does
  virtual void clickLog(std::string_view button) const = 0;
  virtual void opened(const MiniCardData& card) const {}

  // ---- False: the page can't, and the card stays
  virtual bool mention(const MiniCardData& card) const { return false; }
  virtual bool openGifts(const MiniCardData& card) const { return false; }
  virtual bool leaveSeat(int flag) const { return false; }
  virtual bool showRelations(const UserId& kanuid) const { return false; }
  virtual bool openCard(const UserId& kanuid) const { return false; }
  virtual bool showWolfBaby() const { return false; }
};

}  // namespace kx::room
