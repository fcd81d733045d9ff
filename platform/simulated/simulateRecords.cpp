/*
 * Runs through the statistics slots and then the logger slots of one host and offers each under a
 * label. None gets a function of its own, so nothing here keeps a record or computes a reply.
 */
#include "platform/services/HostLogger.h"
#include "platform/services/HostStatistics.h"
#include "platform/simulated/Offer.h"
#include "platform/simulated/simulateServices.h"

namespace kx {

// Their servers belong to the app's maker, so that records and log lines end here.
void simulateRecords(Host& host) {
  const Offer offer(host);

  // A reference, because the slots must be filled in the host itself: a copy would take the offers
  // and leave the host as it was.
  HostStatistics& statistics = host.statistics;
  offer(statistics.exposure, "statistics.exposure");
  offer(statistics.recommendedExposure, "statistics.recommendedExposure");
  offer(statistics.clear, "statistics.clear");
  offer(statistics.click, "statistics.click");
  offer(statistics.pageEnter, "statistics.pageEnter");
  offer(statistics.pageExit, "statistics.pageExit");
  offer(statistics.produce, "statistics.produce");
  offer(statistics.task, "statistics.task");
  offer(statistics.play, "statistics.play");
  offer(statistics.pageAppear, "statistics.pageAppear");
  offer(statistics.pageShow, "statistics.pageShow");
  offer(statistics.log, "statistics.log");
  // Here the label goes on after the slot name, with a word for each part of the call.
  offer(statistics.trace, "statistics.trace type subtype record");

  HostLogger& logger = host.logger;
  offer(logger.info, "logger.info business tag line");
  offer(logger.error, "logger.error business tag line");
  offer(logger.im, "logger.im business tag line");
  offer(logger.pageView, "logger.pageView business record");
  offer(logger.click, "logger.click business record");
  offer(logger.trace, "logger.trace business record");
  offer(logger.upload, "logger.upload key text");
  offer(logger.realtime, "logger.realtime channel topic body");
}

}  // namespace kx
