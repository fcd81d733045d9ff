#include "platform/services/HostNavigator.h"

#include <algorithm>
#include <map>
#include <optional>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/Goto.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"
#include "platform/views/TextTarget.h"
#include "platform/views/ViewBackend.h"

namespace kx {
namespace {

constexpr std::string_view HalfScreenAction = "goto_Half_ScrollBase";
constexpr double HalfScreen = 0.6;  // of its height, so that a form and its button find room

// "http://a/b/KXWolfMain.vela?_bid=1" and "KXWolfMain" name the same page.
std::string_view scriptName(std::string_view script) {
  script = script.substr(0, script.find_first_of("?#"));
  script = script.substr(script.rfind('/') + 1);
  return script.substr(0, script.rfind('.'));
}

bool isCalled(const PageHost& page, std::string_view script) {
  const std::string_view name = scriptName(script);
  return !name.empty() && scriptName(page.window().scriptUrl()) == name;
}

// Screens of the app have no script: they are known by the action that opens them, such as "goto_nimbus_chat".
std::string screenOf(const Goto& to) {
  const std::string page = to.page();
  return page.empty() ? to.action : page;
}

// Pages find their neighbours from their own address, so that the whole of it is handed on where it is known.
PageRequest requestOf(const Goto& to) {
  const std::string address = to.params["url"].text(), screen = screenOf(to);
  return {scriptName(address) == scriptName(screen) ? address : screen, to.pageParams(), ""};
}

// A number is soon written again.
bool holdsWords(HostView& view) {
  const TextTarget* field = ViewBackend::textTarget(view);
  return (field && !field->isEmpty() && !field->isNumeric()) ||
         std::ranges::any_of(view.children(), [](const auto& child) { return holdsWords(*child); });
}

}  // namespace

struct HostNavigator::State {
  using PagePtr = std::unique_ptr<PageHost>;

  Host& host;
  HostNavigator& navigator;
  struct Known {
    Factory make;
    std::vector<std::string> packages;
  };
  std::map<std::string, Known, std::less<>> factories;
  std::vector<PagePtr> pages;
  std::vector<PageHost*> seen;  // those that were told that they appeared
  std::vector<PagePtr> ending;  // that lay inside others
  PagePtr glass;
  PageHost* lastTop = nullptr;

  bool leadsHere(const Goto& to) const {
    const auto found = factories.find(scriptName(screenOf(to)));
    if (found == factories.end()) return false;
    const std::string package = to.package();
    const std::vector<std::string>& ours = found->second.packages;
    return package.empty() || ours.empty() || std::ranges::find(ours, package) != ours.end();
  }

  // Cards may come from the script of the page below them.
  PageHost* uppermost(std::string_view script, std::size_t below) const {
    for (std::size_t i = below; i-- > 0;) {
      if (isCalled(*pages[i], script) && !pages[i]->window().isCard()) return pages[i].get();
    }
    return nullptr;
  }

  // What the uppermost page that fills the screen hides is not shown.
  std::vector<PageHost*> shown() const {
    auto lowest = pages.end();
    while (lowest != pages.begin()) {
      const PageWindow& window = (*--lowest)->window();
      if (window.sizeOnScreen().height >= host.system.screen.height && !window.isCard()) break;
    }
    std::vector<PageHost*> shown;
    std::transform(lowest, pages.end(), std::back_inserter(shown), [](const PagePtr& page) { return page.get(); });
    return shown;
  }

  void stackChanged(PageAnimation animation) {
    PageHost* const top = pages.empty() ? nullptr : pages.back().get();
    if (PageHost* const before = std::exchange(lastTop, top); before != top) {
      if (before) dropTouch(*before);
      if (navigator.onTopChanged) navigator.onTopChanged(top, animation);
    }
    host.loop.post(host.life(), [this] { tellWhoIsSeen(); });
  }

  // The rest of the touch goes to the new top, so that a held button below would wait for its end for ever.
  void dropTouch(PageHost& page) const {
    host.loop.post(page.life(), [&page] { page.window().touch(Touch::Cancel, {}); });
  }

  // An event of its own: a new page is laid out by then.
  void tellWhoIsSeen() {
    const std::vector<PageHost*> now = shown(), before = std::exchange(seen, now);
    for (std::size_t i = before.size(); i-- > 0;) {
      if (!std::ranges::count(now, before[i])) host.loop.run([&] { before[i]->window().disappear(); });
    }
    for (PageHost* page : now) {
      if (!std::ranges::count(before, page)) host.loop.run([&] { page->window().appear(); });
    }
  }

  // Only ever within an event that no page has a part in.
  void remove(PageHost& page, PageAnimation animation) {
    const auto found = std::ranges::find(pages, &page, &PagePtr::get);
    if (found == pages.end()) return;
    PagePtr gone = std::move(*found);
    pages.erase(found);
    stackChanged(animation);
    if (std::erase(seen, &page)) host.loop.run([&] { page.window().disappear(); });
    finish(std::move(gone));
  }

  // Pages that go on, or in which somebody has written something, go below this one, and the others close. The top page
  // goes last, so that people see one page leave and not many.
  void uncover(const PageHost& page) {
    const auto place = std::ranges::find(pages, &page, &PagePtr::get);
    if (place == pages.end()) return;
    const auto stays = [&page](const PagePtr& each) {
      PageWindow& window = each->window();
      return each.get() != &page && (holdsWords(window) || (window.goesOn && window.goesOn()));
    };
    const PageAnimation animation = stays(pages.back()) ? PageAnimation::None : PageAnimation::Default;
    const auto uncovered = std::stable_partition(place, pages.end(), stays);
    std::vector<PageHost*> above;
    for (auto each = uncovered + 1; each != pages.end(); ++each) above.push_back(each->get());
    for (PageHost* each : above) remove(*each, animation);
    stackChanged(animation);
  }

  // What the page retired while it ended goes before the page itself.
  void finish(PagePtr page) {
    page->end();
    host.loop.retire(std::move(page));
  }

  void finishEnding() {
    for (PagePtr& page : std::exchange(ending, {})) {
      host.loop.run([&] { page->window().disappear(); });
      finish(std::move(page));
    }
  }
};

HostNavigator::HostNavigator(Host& host) : m_state(new State{host, *this}) {}
HostNavigator::~HostNavigator() = default;

// ---- Kinds of pages

void HostNavigator::add(std::string_view script, Factory factory, std::initializer_list<std::string_view> packages) {
  m_state->factories.insert_or_assign(std::string(scriptName(script)),
                                      State::Known{std::move(factory), {packages.begin(), packages.end()}});
}

bool HostNavigator::knows(std::string_view script) const { return m_state->factories.contains(scriptName(script)); }

std::unique_ptr<Page> HostNavigator::make(PageHost& page) const {
  const auto found = m_state->factories.find(scriptName(page.window().scriptUrl()));
  return found == m_state->factories.end() ? nullptr : Factory(found->second.make)(page);
}

// ---- Opening

// The page lies on top before it is made, so that code which makes it may already close it or open others.
PageHost& HostNavigator::openNow(PageRequest request, PageAnimation animation, bool half) {
  Size size = m_state->host.system.screen;
  if (half) size.height *= HalfScreen;
  PageHost& page = *m_state->pages.emplace_back(std::make_unique<PageHost>(m_state->host, std::move(request)));
  try {
    page.start(size);
  } catch (...) {
    m_state->remove(page, PageAnimation::None);
    throw;
  }
  m_state->stackChanged(animation);
  return page;
}

void HostNavigator::open(std::string_view gotoText, PageAnimation animation, bool replace) {
  if (onOpen) onOpen(gotoText, animation, replace);
  const std::optional<Goto> to = readGoto(gotoText);
  if (!to) return;
  PageHost* replaced = replace ? top() : nullptr;
  const LifeSign replacedLives = replaced ? replaced->life() : m_state->host.life();
  m_state->host.loop.post(m_state->host.life(), [this, to = *to, animation, replaced, replacedLives] {
    if (m_state->leadsHere(to)) openNow(requestOf(to), animation, to.action == HalfScreenAction);
    if (replaced && replacedLives.on()) m_state->remove(*replaced, animation);
  });
}

// ---- Closing

void HostNavigator::close(PageAnimation animation) {
  if (PageHost* page = top()) close(*page, animation);
}

void HostNavigator::close(PageHost& page, PageAnimation animation) {
  m_state->host.loop.post(page.life(), [this, &page, animation] { m_state->remove(page, animation); });
}

void HostNavigator::popTo(std::string_view script) {
  m_state->host.loop.post(m_state->host.life(), [this, script = std::string(script)] {
    if (const PageHost* page = m_state->uppermost(script, m_state->pages.size())) m_state->uncover(*page);
  });
}

void HostNavigator::removePage(std::string_view script) {
  if (PageHost* page = m_state->uppermost(script, m_state->pages.size())) close(*page);
}

void HostNavigator::endLater(std::unique_ptr<PageHost> page) {
  m_state->ending.push_back(std::move(page));
  m_state->host.loop.post(m_state->host.life(), [this] { m_state->finishEnding(); });
}

void HostNavigator::end() {
  do {
    while (!m_state->pages.empty()) m_state->remove(*m_state->pages.back(), PageAnimation::None);
    m_state->finishEnding();
    m_state->host.loop.endTurn();
  } while (!m_state->pages.empty() || !m_state->ending.empty());
  m_state->glass.reset();
}

// ---- The stack

// Pages may build anew what a finger holds, and nobody would hear that it is lifted.
void HostNavigator::resize(Size screen) const {
  if (const PageHost* page = top()) page->window().touch(Touch::Cancel, {});
  const Size before = std::exchange(m_state->host.system.screen, screen);
  for (const auto& page : m_state->pages) {
    const double height = page->window().sizeOnScreen().height;
    const double part = height > before.height - 1 ? 1 : height / before.height;
    page->window().resize({screen.width, part * screen.height});
  }
  if (m_state->glass) m_state->glass->window().resize(screen);
}

PageHost* HostNavigator::top() const { return m_state->pages.empty() ? nullptr : m_state->pages.back().get(); }
const std::vector<std::unique_ptr<PageHost>>& HostNavigator::pages() const { return m_state->pages; }

PageHost& HostNavigator::glass() const {
  if (!m_state->glass) {
    m_state->glass = std::make_unique<PageHost>(m_state->host, PageRequest());
    m_state->glass->start(m_state->host.system.screen);
  }
  return *m_state->glass;
}

void HostNavigator::layOut() {
  for (std::size_t i = 0; i < m_state->pages.size(); ++i) m_state->pages[i]->window().layout();
  if (m_state->glass) m_state->glass->window().layout();
}

}  // namespace kx
