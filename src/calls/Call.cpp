#include "Call.h"

#include "PendingHangups.h"

#include <QFile>
#include <QUuid>

// This file controls a call from the first ring to the end. CallMedia.cpp connects the two sides.

namespace {

const auto ringSound = QStringLiteral("/usr/share/sounds/freedesktop/stereo/phone-incoming-call.oga");

std::optional<PeopleCallID> invitationOf(const Call::Setup& setup) {
    return setup.caller ? std::optional(PeopleCallID{setup.conversation, *setup.caller}) : std::nullopt;
}

} // namespace

Call::Call(Session session, Setup setup)
    : local{setup.conversation, QUuid::createUuid().toString(QUuid::WithoutBraces)}
    , invitation(invitationOf(setup))
    , person(std::move(setup.person))
    , mode(setup.mode)
    , session(std::move(session))
    , vyn(setup.assistant
              ? makeSharedDeletedLater<VynVoice>(this->session, setup.conversation, *setup.assistant)
              : nullptr)
    , remoteVideo(makeSharedDeletedLater<PeopleCallRemoteVideo>())
    , remote(setup.caller) {
    ringing = setup.caller.has_value();
    camera.setBinding([this] { return ownCamera.running.value(); });
    cameraID.setBinding([this] { return ownCamera.id.value(); });
    changingCamera.setBinding([this] { return ownCamera.starting.value(); });
    camera.onChange(this, [this] {
        if (peer)
            peer->setCamera(camera);
    });
    awake.need.setBinding([this] {
        if (ringing || ended)
            return SleepInhibitor::Need::nothing;
        const bool hasPictures = isVideo() || camera || remoteVideo->hasFrames;
        return hasPictures ? SleepInhibitor::Need::screen : SleepInhibitor::Need::computer;
    });
    connect(&ownCamera, &OwnCamera::noticed, this, [this](const QString& text) { notice = text; });
    connection.providerReady = !vyn;
    if (!vyn)
        return;
    connect(vyn.get(), &VynVoice::ended, this,
            [this](const QString& reason) { end(reason, {.notify = true}); });
    connect(vyn.get(), &VynVoice::noticed, this, [this](const QString& text) { notice = text; });
    connect(vyn.get(), &VynVoice::ready, this, [this] {
        if (!isActive())
            return;
        connection.providerReady = true;
        showConnectedIfReady();
    });
}

Call::~Call() = default;

bool Call::isActive() const {
    return !ended && session.token();
}

PeopleCallRules::Call Call::rulesState() const {
    return {.local = local, .remoteDevice = remote, .negotiating = negotiating};
}

void Call::ring() {
    status = isVideo() ? tr("Incoming video call") : tr("Incoming voice call");
    if (QFile::exists(ringSound)) {
        ringtone = std::make_unique<MediaPlayer>();
        ringtone->file = ringSound;
        ringtone->playing = true;
        ringAgain = scope.start(repeatRing());
    }
    expire(60s, tr("Missed call"));
}

Task<> Call::repeatRing() {
    while (true) {
        co_await sleepFor(4s);
        ringtone->seek(0);
        ringtone->playing = true;
    }
}

void Call::begin(bool video) {
    if (!isActive() || std::exchange(begun, true))
        return;
    ringing = false;
    ringAgain.reset();
    ringtone.reset();
    MediaPlayer::pauseAll();
    status = tr("Preparing call…");
    scope.start(vyn ? talk() : join(video));
}

Task<> Call::join(bool video) {
    if (!isActive())
        co_return;
    if (video)
        toggleCamera();
    joined = true;
    showProgress();
    log.info("Call %1 joining", local.deviceID);
    expire(60s, tr("No answer"));
    co_await sendJoin();
    ringAgain = scope.start(repeatJoin());
}

Task<> Call::talk() {
    if (!isActive())
        co_return;
    status = tr("Connecting…");
    expire(45s, tr("The Vyn couldn’t connect."));
    try {
        co_await vyn->connect(makePeer({}));
    } catch (const std::exception&) {
        if (isActive())
            end(tr("Couldn’t start the voice call. Check your connection and voice allowance."),
                {.notify = true});
    }
}

void Call::showProgress() {
    status = remote ? tr("Connecting…") : tr("Calling…");
}

void Call::announce() {
    scope.start(sendJoin());
}

Task<> Call::announceJoin() {
    co_await signal(session.get<ChatEvents>(),
                    {.kind = PeopleCallSignal::Kind::join, .from = local, .to = remote, .mode = mode});
}

Task<> Call::sendJoin() {
    if (!isActive() || !joined || negotiating)
        co_return;
    try {
        co_await announceJoin();
        announced = true;
        if (isActive() && !negotiating)
            showProgress();
    } catch (const std::exception&) {
        if (!isActive() || negotiating)
            co_return;
        status = tr("Reconnecting…");
        log.error("Call %1 could not announce. Retrying.", local.deviceID);
    }
}

Task<> Call::repeatJoin() {
    while (isActive() && !negotiating) {
        co_await sleepFor(5s);
        co_await sendJoin();
    }
}

/// Sends a join signal back, so that the other device makes the offer.
Task<> Call::joinBack() {
    if (!isActive())
        co_return;
    try {
        co_await announceJoin();
    } catch (const std::exception&) {
        // The other device repeats its join signal, which leads to another reply.
    }
}

void Call::handle(PeopleCallRules::Action action, const PeopleCallSignal& signal) {
    if (!isActive() || !joined)
        return;
    switch (action) {
    case PeopleCallRules::Action::offer:
    case PeopleCallRules::Action::answer:
        remote = signal.sender.deviceID;
        negotiating = true;
        ringAgain.reset();
        status = tr("Connecting…");
        expire(30s, tr("Couldn’t connect"));
        scope.start(negotiate(signal));
        break;
    case PeopleCallRules::Action::join:
        remote = signal.sender.deviceID;
        status = tr("Connecting…");
        scope.start(joinBack());
        break;
    case PeopleCallRules::Action::applyAnswer:
        if (signal.sdp && peer && peer->awaitsAnswer())
            scope.start(applyAnswer(*signal.sdp));
        break;
    case PeopleCallRules::Action::remoteLeft:
        end(tr("Call ended"), {});
        break;
    case PeopleCallRules::Action::declined:
        end(tr("Call declined"), {.notify = true});
        break;
    case PeopleCallRules::Action::ignore:
    case PeopleCallRules::Action::ring:
        break;
    }
}

void Call::expire(std::chrono::seconds time, const QString& reason) {
    timeout.reset();
    timeout = scope.start([this, time, reason]() -> Task<> {
        co_await sleepFor(time);
        end(reason, {.notify = joined});
    });
}

void Call::end(const QString& reason, Ending options) {
    if (ended)
        return;
    ended = true;
    status = reason;
    notice = QString();
    ringing = false;
    audioStalled = false;
    ringtone.reset();
    if (vyn)
        vyn->finish();
    if (const auto line = std::exchange(peer, nullptr))
        line->close();
    ownCamera.stop();
    log.info("Call %1 ended, %2", local.deviceID, reason);
    if (options.notify) {
        auto& endings = session.get<PendingHangups>();
        if (!announced && invitation)
            endings.send(
                {.kind = PeopleCallSignal::Kind::decline, .from = local, .to = invitation->deviceID});
        if (joined)
            endings.send({.kind = PeopleCallSignal::Kind::leave, .from = local});
    }
    // Do this last, because one of these tasks may have called this function.
    scope.cancelAll();
}

void Call::toggleMute() {
    muted = !muted;
    if (muted)
        audioStalled = false;
    if (peer)
        peer->setMuted(muted);
    if (vyn)
        vyn->mute(muted);
}

#include "moc_Call.cpp"
