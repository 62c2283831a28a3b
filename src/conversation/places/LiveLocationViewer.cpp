#include "LiveLocationViewer.h"

#include "APIRequest.h"
#include "ChatEvents.h"
#include "Clock.h"
#include "DateText.h"
#include "Dates.h"
#include "MapSection.h"
#include "SleepUntil.h"

#include <algorithm>

namespace {

struct LiveShares {
    std::vector<LivePosition> shares;
};
BOOST_DESCRIBE_STRUCT(LiveShares, (), (shares))

} // namespace

bool LivePosition::valid() const {
    return MapPlace{latitude, longitude}.isValid() && dateFromIso(takenAt) &&
           (!horizontalAccuracyMeters || *horizontalAccuracyMeters >= 0);
}

bool LivePosition::approximate() const {
    constexpr double precise = 10;
    return isApproximate == true || (horizontalAccuracyMeters && *horizontalAccuracyMeters > precise);
}

void LiveLocationViewer::begin() {
    connect(&conversation->session.get<ChatEvents>(), &ChatEvents::received, this,
            &LiveLocationViewer::receive);
    conversation->accessDenied.onChange(this, [this] {
        if (conversation->accessDenied)
            stop(Ended);
    });
    if (conversation->accessDenied)
        stop(Ended);
    else
        refresh();
}

void LiveLocationViewer::receive(const ChatEvent& event) {
    if (event.type == u"connected") {
        refresh();
        return;
    }
    if (event.type == u"disconnected" && state != Ended) {
        stop(Unavailable);
        return;
    }
    const auto other = event.payload["share_id"];
    if (event.conversation != conversation->id() || event.user != user.value() || !other.isString())
        return;
    if (event.type == u"live_location.updated")
        refresh();
    else if (event.type == u"live_location.ended" && share.value().isEmpty())
        refresh();
    else if (event.type == u"live_location.ended" && other == share.value())
        stop(Ended);
}

void LiveLocationViewer::refresh() {
    if (state == Ended)
        return;
    if (state == Unavailable)
        state = Loading;
    loading.reset();
    loading = scope.start(load());
}

void LiveLocationViewer::stop(State reason) {
    loading.reset();
    expiry.reset();
    state = reason;
}

Task<> LiveLocationViewer::load() {
    const auto asked = Clock::date();
    try {
        const auto answer = co_await conversation->session.read<LiveShares>(APIRequest(
            "/conversations/" + pathSegment(conversation->id()) + "/live-location", HTTPMethod::get));
        const auto position = std::ranges::find_if(answer.shares, [this](const LivePosition& one) {
            return one.userId == user.value() && !one.shareId.isEmpty() &&
                   (share.value().isEmpty() || one.shareId == share.value());
        });
        if (position == answer.shares.end())
            stop(Ended);
        else if (!position->valid())
            stop(Unavailable);
        else
            show(*position, asked.addSecs(position->expiresInSeconds));
    } catch (const std::exception&) {
        stop(Unavailable);
    }
}

void LiveLocationViewer::show(const LivePosition& position, const QDateTime& until) {
    if (until <= Clock::date()) {
        stop(Ended);
        return;
    }
    share = position.shareId;
    latitude = position.latitude;
    longitude = position.longitude;
    accuracy = position.horizontalAccuracyMeters.value_or(0);
    approximate = position.approximate();
    time = dateText(*dateFromIso(position.takenAt), "jmm");
    state = Active;
    expiry.reset();
    expiry = scope.start(expire(until));
}

/// When the share expires, asks the service whether it has been extended.
Task<> LiveLocationViewer::expire(QDateTime until) {
    co_await sleepUntil(until);
    state = Loading;
    refresh();
}

#include "moc_LiveLocationViewer.cpp"
