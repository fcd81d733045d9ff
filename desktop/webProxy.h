#pragma once

class QNetworkProxyFactory;

namespace kx {

// The system's proxies, but none for services on this computer. The network that takes it owns it.
QNetworkProxyFactory* makeWebProxy();

}  // namespace kx
