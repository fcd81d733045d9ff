/*
 * Sends connections to this computer directly and leaves every other host to the system's proxy
 * settings.
 */
#include "desktop/webProxy.h"

#include <QHostAddress>
#include <QNetworkProxy>

namespace kx {
namespace {

class WebProxy : public QNetworkProxyFactory {
  QList<QNetworkProxy> queryProxy(const QNetworkProxyQuery& query) override {
    const QString host = query.peerHostName();
    // A host name that is no literal address gives a null QHostAddress, which is not loopback, so
    // "localhost" needs its own comparison.
    if (host == "localhost" || QHostAddress(host).isLoopback()) return {QNetworkProxy::NoProxy};
    return systemProxyForQuery(query);
  }
};

}  // namespace

QNetworkProxyFactory* makeWebProxy() { return new WebProxy; }

}  // namespace kx
