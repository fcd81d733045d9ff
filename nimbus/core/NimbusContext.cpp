/*
 * Builds what one page of the feature shares and hands it out by reference. A context creates its
 * Services in one piece; all but the first get the context itself, through whose accessors they
 * can reach each other. The members of Services start in the order of their declaration and end in
 * reverse, so that order decides who may rely on whom. Toasts go to the page and last a little
 * longer on iOS.
 */
#include "nimbus/core/NimbusContext.h"

#include "foundation/page/PageParams.h"
#include "foundation/page/warnOfOldApp.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

double toastSeconds(const Host& host) { return host.system.isIos() ? 1.5 : 1; }

}  // namespace

// Each may use those above it from its beginning to its end.
struct NimbusContext::Services {
  explicit Services(NimbusContext& nimbus)
      : params(nimbus.page()),
        app(nimbus, params),
        api(nimbus),
        user(nimbus),
        open(nimbus),
        player(nimbus),
        posts(nimbus),
        actions(nimbus) {}

  PageParams params;
  VelaWidgets app;
  NimbReqHandler api;
  FeatureUser user;
  NimbusCommonUtil open;
  SharedPlayer player;
  Posts posts;
  FeedActionHandler actions;
  Lifetime life;
};

// m_page and m_settings are set before Services is built, so constructors of services can already
// call page(), host() and settings(); Posts does so with host().
NimbusContext::NimbusContext(PageHost& page, const NimbusSettings& settings)
    : m_page(page), m_settings(settings), m_services(std::make_unique<Services>(*this)) {
  warnOfOldApp(page, toastSeconds(page.host()), 1);
}
// Ends what hangs on life() while all services still exist. They go afterwards, when m_services is
// destroyed.
NimbusContext::~NimbusContext() { m_services->life.restart(); }

const PageParams& NimbusContext::params() const { return m_services->params; }
VelaWidgets& NimbusContext::app() const { return m_services->app; }
NimbReqHandler& NimbusContext::api() const { return m_services->api; }
FeatureUser& NimbusContext::user() const { return m_services->user; }
NimbusCommonUtil& NimbusContext::open() const { return m_services->open; }
SharedPlayer& NimbusContext::player() const { return m_services->player; }
Posts& NimbusContext::posts() const { return m_services->posts; }
FeedActionHandler& NimbusContext::actions() const { return m_services->actions; }
const InPageViews& NimbusContext::views() const { return m_settings.views; }
const Lifetime& NimbusContext::life() const { return m_services->life; }

void NimbusContext::toast(std::string_view text) const { toast(text, toastSeconds(host())); }
void NimbusContext::toast(std::string_view text, double seconds) const { m_page.toast(text, seconds, 1); }

}  // namespace kx::nimbus
