#pragma once
#include <functional>
#include <string>

#include "game_hall/core/HallContext.h"
#include "game_hall/pages/search/SearchHistory.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
struct ApiReply;
}

namespace kx::hall {

// Finds a room by its number. Below the input: what was looked for before, rooms visited lately, and recommendations.
class KXWolfGameSearchView final : public Page {
 public:
  KXWolfGameSearchView(PageHost& page, const HallSettings& settings);

 private:
  void addInputBox();
  void addList();
  void appeared();
  void showHistory();
  void dealWithData(const Value& data);

  void find(const std::string& number, std::function<void(const ApiReply&)> found);
  void startSearch();
  void searchAgain(const std::string& number);
  void enter(const ApiReply& reply, const std::string& number) const;
  void leave(std::string_view gotoText, std::string_view source) const;

  HallContext m_hall;
  const SearchHistory m_history;
  Ref<HostEditText> m_input;
  Value m_offered;  // rooms and people
  Ref<HostLinearLayout> m_past, m_found;
  Lifetime m_life, m_search, m_offer;
};

}  // namespace kx::hall
