#include "desktop/Sources.h"

#include <QFile>
#include <QFileInfo>
#include <QNetworkDiskCache>
#include <QNetworkReply>
#include <utility>

#include "desktop/PhoneClock.h"
#include "desktop/findFolder.h"
#include "desktop/webProxy.h"
#include "platform/services/HostFiles.h"

namespace kx {
namespace {

constexpr qint64 Largest = 64 << 20;
constexpr int PatienceMs = 30'000;

}  // namespace

Sources::Sources(PhoneClock& clock, const std::string& folder) : m_clock(clock), m_assets(findFolder("assets")) {
  m_network.setProxyFactory(makeWebProxy());
  if (folder.empty()) return;
  auto* cache = new QNetworkDiskCache;  // the network owns it
  cache->setCacheDirectory(QString::fromStdString(folder + "/web"));
  cache->setMaximumCacheSize(200 << 20);
  m_network.setCache(cache);
}

bool Sources::isOnWeb(std::string_view address) {
  return address.starts_with("http://") || address.starts_with("https://");
}

bool Sources::isPacked(std::string_view address) {
  return !address.empty() && !isOnWeb(address) && !address.starts_with("file://") && !address.starts_with('/');
}

QString Sources::fileOf(std::string_view address, const char* packedEnding) const {
  if (address.empty() || isOnWeb(address)) return {};
  if (!isPacked(address)) {
    const auto place = files ? files->placeOf(address) : std::nullopt;
    return place ? QString::fromStdString(*place) : QString();
  }
  if (address.starts_with("asset:")) address.remove_prefix(6);
  if (address.find("..") != address.npos) return {};
  const QString name = QString::fromUtf8(address.data(), qsizetype(address.size()));
  return m_assets + '/' + (name.endsWith(packedEnding) ? name : name + packedEnding);
}

void Sources::load(std::string_view address, const char* packedEnding, const LifeSign& owner, Done done) {
  if (isOnWeb(address))
    return fetch(QUrl(QString::fromUtf8(address.data(), qsizetype(address.size()))), owner, std::move(done));
  std::optional<QByteArray> bytes;
  QFile file(fileOf(address, packedEnding));
  if (QFileInfo(file).isFile() && file.size() <= Largest && file.open(QIODevice::ReadOnly)) bytes = file.readAll();
  m_clock.post(owner, [done = std::move(done), bytes = std::move(bytes)] { done(bytes); });
}

void Sources::fetch(const QUrl& url, const LifeSign& owner, Done done) {
  QNetworkRequest request(url);
  request.setTransferTimeout(PatienceMs);
  request.setAttribute(QNetworkRequest::CacheLoadControlAttribute, QNetworkRequest::PreferCache);
  QNetworkReply* reply = m_network.get(request);
  ++m_loading;
  QObject::connect(reply, &QNetworkReply::downloadProgress, reply, [reply, owner](qint64 received) {
    if (received > Largest || !owner.on()) reply->abort();
  });
  QObject::connect(reply, &QNetworkReply::finished, &m_network, [this, reply, owner, done = std::move(done)] {
    --m_loading;
    std::optional<QByteArray> bytes;
    if (reply->error() == QNetworkReply::NoError) bytes = reply->readAll();
    reply->deleteLater();
    m_clock.post(owner, [done, bytes = std::move(bytes)] { done(bytes); });
  });
}

}  // namespace kx
