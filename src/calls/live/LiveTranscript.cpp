#include "LiveTranscript.h"

#include "LiveRecords.h"

#include <QHash>
#include <algorithm>
#include <cmath>

namespace {

using Kind = LiveTranscript::Failure::Kind;

/// The longest pause between two fragments of the same turn, in milliseconds.
constexpr double maxPause = 1500;
/// Later times don't fit into 64-bit integers.
constexpr double lastMoment = 9223372036854775808.0;

const auto followUpText = QStringLiteral(
    "Continue the existing work using the call context and its current state. This is a voice follow-up. Do "
    "not repeat accepted actions or treat it as new permission.");

std::optional<LiveTranscript::Speaker> speakerOf(const LiveServerEvent& event) {
    if (event.type == u"session.input_transcript.delta")
        return LiveTranscript::Speaker::user;
    if (event.type == u"session.output_transcript.delta")
        return LiveTranscript::Speaker::assistant;
    return std::nullopt;
}

bool isMoment(const std::optional<double>& time) {
    return time && std::isfinite(*time) && *time >= 0;
}

void require(bool condition, Kind problem) {
    if (!condition)
        throw LiveTranscript::Failure(problem);
}

} // namespace

QString LiveTranscript::Failure::description() const {
    return QStringLiteral("The call’s transcript has a gap.");
}

bool LiveTranscript::append(const LiveServerEvent& event) {
    const auto speaker = speakerOf(event);
    if (!speaker)
        return false;
    require(event.eventId && !event.eventId->isEmpty() && event.delta && isMoment(event.startMs) &&
                isMoment(event.endMs) && *event.startMs <= *event.endMs && *event.endMs < lastMoment,
            Kind::invalidFragment);
    if (event.delta->isEmpty())
        return false;
    const Fragment fragment{*event.eventId, *speaker, *event.delta, *event.startMs, *event.endMs};
    if (const auto known = std::ranges::find(fragments, fragment.id, &Fragment::id);
        known != fragments.end()) {
        require(*known == fragment, Kind::conflictingEvent);
        return false;
    }
    fragments.push_back(fragment);
    return true;
}

void LiveTranscript::addDelegation(const LiveServerEvent& event) {
    const auto& work = event.delegation;
    require(event.type == u"session.delegation.created" && work && work->target == u"client" &&
                !work->id.isEmpty() && isMoment(event.offsetMs),
            Kind::invalidDelegation);
    if (const auto known = std::ranges::find(delegations, work->id, &Delegation::id);
        known != delegations.end()) {
        require(known->offsetMs == *event.offsetMs, Kind::conflictingEvent);
        return;
    }
    const auto place = std::ranges::upper_bound(delegations, *event.offsetMs, {}, &Delegation::offsetMs);
    delegations.insert(place, {.id = work->id, .offsetMs = *event.offsetMs});
}

LiveTranscript::Speech LiveTranscript::ordered() const {
    Speech speech;
    for (const auto& fragment : fragments)
        speech.push_back(&fragment);
    std::ranges::stable_sort(speech, {}, &Fragment::startMs);
    return speech;
}

/// Returns the person's fragments for each delegation: those that were already sent for it, and those since
/// the delegation before it.
std::vector<LiveTranscript::Speech> LiveTranscript::speeches() const {
    QHash<QString, size_t> taken;
    const auto take = [&](const std::set<QString>& ids, size_t place) {
        for (const auto& id : ids)
            if (!taken.contains(id))
                taken[id] = place;
    };
    for (size_t place = 0; place < delegations.size(); ++place) {
        take(delegations[place].included, place);
        if (delegations[place].inFlight)
            take(delegations[place].inFlight->fragmentIds, place);
    }
    std::vector<Speech> speeches(delegations.size());
    for (const auto* const fragment : ordered()) {
        if (fragment->speaker != Speaker::user)
            continue;
        const auto next = std::ranges::lower_bound(delegations, fragment->startMs, {}, &Delegation::offsetMs);
        const auto place = taken.value(fragment->id, size_t(next - delegations.begin()));
        if (place < delegations.size() && fragment->startMs <= delegations[place].offsetMs)
            speeches[place].push_back(fragment);
    }
    return speeches;
}

std::optional<LiveTranscript::Request> LiveTranscript::prepareNext(const QString& assistant,
                                                                   const QString& session) {
    const auto speeches = this->speeches();
    for (size_t place = 0; place < delegations.size(); ++place) {
        auto request = prepare(place, speeches[place]);
        if (!request)
            continue;
        request->requestId = "voice-thread:live:" + assistant + ':' + session + ':' +
                             QUuid::createUuid().toString(QUuid::WithoutBraces);
        auto& delegation = delegations[place];
        if (request->followUpTo)
            delegation.followUpTo = request->followUpTo;
        delegation.inFlight = request;
        return request;
    }
    return std::nullopt;
}

/// Returns the request for a delegation, still without its `requestId`, if there is something to send.
std::optional<LiveTranscript::Request> LiveTranscript::prepare(size_t place, const Speech& speech) const {
    const auto& delegation = delegations[place];
    if (delegation.inFlight)
        return std::nullopt;
    Request request{.delegationId = delegation.id, .revision = 1};
    if (speech.empty()) {
        request.followUpTo = delegation.followUpTo ? std::nullopt : workBefore(place);
        if (!request.followUpTo)
            return std::nullopt;
        request.text = followUpText;
    } else {
        for (const auto* const fragment : speech) {
            request.text += fragment->text;
            request.fragmentIds.insert(fragment->id);
        }
        request.text = request.text.trimmed();
        if (request.text.isEmpty() || std::ranges::includes(delegation.included, request.fragmentIds))
            return std::nullopt;
        request.revision = delegation.revision + 1;
        request.parentSourceId = delegation.sourceId;
    }
    request.context = context(delegation.offsetMs);
    return request;
}

/// Returns the id of the message that has started the task before this delegation, if any.
std::optional<QString> LiveTranscript::workBefore(size_t place) const {
    const auto offset = delegations[place].offsetMs;
    while (place-- > 0) {
        const auto& earlier = delegations[place];
        if (earlier.offsetMs < offset && (earlier.sourceId || earlier.followUpTo))
            return earlier.sourceId ? earlier.sourceId : earlier.followUpTo;
    }
    return std::nullopt;
}

/// Returns the delegation that waits for the result of this request, or the end of `delegations`.
std::vector<LiveTranscript::Delegation>::iterator LiveTranscript::pending(const Request& request) {
    return std::ranges::find(delegations, std::optional(request), &Delegation::inFlight);
}

void LiveTranscript::commit(const Request& request, const QString& sourceId) {
    const auto delegation = pending(request);
    require(!sourceId.isEmpty() && delegation != delegations.end(), Kind::unknownRequest);
    if (!request.followUpTo) {
        delegation->included = request.fragmentIds;
        delegation->sourceId = sourceId;
        delegation->revision = request.revision;
    }
    delegation->inFlight.reset();
}

void LiveTranscript::fail(const Request& request) {
    const auto delegation = pending(request);
    // The request may have been committed before something else has failed.
    if (delegation == delegations.end())
        return;
    if (!request.followUpTo)
        delegation->included = request.fragmentIds;
    delegation->inFlight.reset();
}

QString LiveTranscript::context(double through) const {
    QString text;
    std::optional<Speaker> last;
    for (const auto* const fragment : ordered()) {
        if (fragment->startMs > through)
            break;
        if (last != fragment->speaker)
            text += (last ? "\n" : "") + textOf(fragment->speaker) + ": ";
        last = fragment->speaker;
        text += fragment->text;
    }
    return text;
}

std::vector<LiveTranscript::Fragment> LiveTranscript::historyTurns() const {
    std::vector<Fragment> turns;
    std::map<Speaker, size_t> last;
    for (const auto* const fragment : ordered()) {
        const auto own = last.find(fragment->speaker);
        if (own == last.end() || fragment->startMs > turns[own->second].endMs + maxPause) {
            last[fragment->speaker] = turns.size();
            turns.push_back(*fragment);
            continue;
        }
        auto& turn = turns[own->second];
        turn.text += fragment->text;
        turn.endMs = std::max(turn.endMs, fragment->endMs);
    }
    return turns;
}

APIRequest LiveTranscript::Request::submission(const QString& conversation, const QString& assistant) const {
    QJsonObject body{
        {"request_id", requestId},
        {"mode", "personal"},
        {"assistant_id", assistant},
        {"content", QJsonObject{{"content_type", "text"},
                                {"parts", QJsonArray{QJsonObject{{"type", "text"}, {"text", text}}}}}},
        {"voice_context", context}};
    if (const auto& parent = followUpTo ? followUpTo : parentSourceId) {
        QJsonObject origin{{"previous_source_message_id", *parent}};
        if (followUpTo)
            origin["origin"] = "voice";
        body["parent_id"] = *parent;
        body["metadata"] = QJsonObject{{"voice_context", origin}};
    }
    return APIRequest("/vyn/conversations/" + pathSegment(conversation) + "/chat", HTTPMethod::post)
        .json(body);
}
