/*
 * Gets the bytes behind an address from the packed assets, the app's own files or the network, and
 * posts them to the phone's clock under the owner's LifeSign. Files are read on the spot; web
 * addresses become network requests, watched for silence and size. A request that runs on without
 * a known length can leave this path and be handed over as a stream. Either way it leaves the
 * count of running loads once.
 */
#include "desktop/Sources.h"

#include <QElapsedTimer>
#include <QFile>
#include <QFileInfo>
#include <QNetworkDiskCache>
#include <QNetworkReply>
#include <QPointer>
#include <QTimer>
#include <utility>

#include "desktop/PhoneClock.h"
#include "desktop/findFolder.h"
#include "desktop/webProxy.h"
#include "platform/services/HostFiles.h"

namespace kx {
namespace {

constexpr qint64 Largest = 64 << 20;
constexpr int EndlessAfterMs = 1'500;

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
    // Until `files` is set, the app's own files can't be found.
    const auto place = files ? files->placeOf(address) : std::nullopt;
    return place ? QString::fromStdString(*place) : QString();
  }
  if (address.starts_with("asset:")) address.remove_prefix(6);
  // Keeps an address from climbing out of the assets folder. A name like a..b is refused along
  // with it.
  if (address.find("..") != address.npos) return {};
  const QString name = QString::fromUtf8(address.data(), qsizetype(address.size()));
  // With the ending .svg, both mic_off and mic_off.svg lead to mic_off.svg.
  return m_assets + '/' + (name.endsWith(packedEnding) ? name : name + packedEnding);
}

void Sources::load(std::string_view address, const char* packedEnding, const LifeSign& owner, Done done,
                   Endless endless, int patienceMs) {
  if (isOnWeb(address)) {
    const QUrl url(QString::fromUtf8(address.data(), qsizetype(address.size())));
    return fetch(url, owner, std::move(done), std::move(endless), patienceMs);
  }
  std::optional<QByteArray> bytes;
  QFile file(fileOf(address, packedEnding));
  // An address without a place gives an empty file name, which is no file, so `bytes` stays unset.
  // A file that is empty gives an empty array instead.
  if (QFileInfo(file).isFile() && file.size() <= Largest && file.open(QIODevice::ReadOnly)) bytes = file.readAll();
  m_clock.post(owner, [done = std::move(done), bytes = std::move(bytes)] { done(bytes); });
}

void Sources::fetch(const QUrl& url, const LifeSign& owner, Done done, Endless endless, int patienceMs) {
  QNetworkRequest request(url);
  request.setAttribute(QNetworkRequest::CacheLoadControlAttribute, QNetworkRequest::PreferCache);
  // What may turn out to be endless is kept out of the cache.
  request.setAttribute(QNetworkRequest::CacheSaveControlAttribute, !endless);
  QNetworkReply* reply = m_network.get(request);
  ++m_loading;
  // The context of the handlers below and the parent of the timer: deleting it ends the watch
  // while the reply runs on.
  auto* ears = new QObject(reply);
  auto* patience = new QTimer(ears);
  // abort() finishes the reply with an error. Silence, too many bytes and a vanished owner thus
  // all end in the finished handler, which lowers m_loading and deletes the reply.
  patience->callOnTimeout(reply, &QNetworkReply::abort);
  patience->start(patienceMs);
  if (endless) watchForStream(reply, ears, owner, std::move(endless));
  QObject::connect(reply, &QNetworkReply::downloadProgress, ears, [reply, owner, patience](qint64 received) {
    // Any progress starts the wait afresh.
    patience->start();
    if (received > Largest || !owner.on()) reply->abort();
  });
  QObject::connect(reply, &QNetworkReply::finished, ears, [this, reply, owner, done = std::move(done)] {
    --m_loading;
    std::optional<QByteArray> bytes;
    if (reply->error() == QNetworkReply::NoError) bytes = reply->readAll();
    reply->deleteLater();
    m_clock.post(owner, [done, bytes = std::move(bytes)] { done(bytes); });
  });
}

void Sources::watchForStream(QNetworkReply* reply, QObject* ears, const LifeSign& owner, Endless endless) {
  QObject::connect(
      reply, &QNetworkReply::downloadProgress, ears,
      [this, reply, ears, owner, endless = std::move(endless), since = QElapsedTimer()](qint64, qint64 whole) mutable {
        if (!since.isValid()) since.start();
        // `whole` is -1 while the length is unknown. Time counts from the first progress, so a
        // short answer without a length can still finish as an ordinary load.
        if (whole >= 0 || since.elapsed() < EndlessAfterMs) return;
        // Silences the finished handler too, so `done` isn't called for a stream, and m_loading
        // has to be lowered here.
        reply->disconnect(ears);
        ears->deleteLater();  // whoever plays the stream has a patience of his own
        --m_loading;
        // Runs when the last holder lets go and stops the download. The QPointer is needed because
        // the network manager owns its replies and may have deleted this one before.
        const auto drop = [reply = QPointer(reply)](QNetworkReply*) {
          if (!reply) return;
          reply->abort();
          reply->deleteLater();
        };
        m_clock.post(owner, [endless, stream = std::shared_ptr<QNetworkReply>(reply, drop)] { endless(stream); });
      });
}

}  // namespace kx
