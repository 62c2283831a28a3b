#include "VynComputer.h"

#include "APIRequest.h"
#include "CloudMove.h"
#include "Files.h"
#include "NetworkError.h"
#include "VynCreation.h"

#include <QScopeGuard>

// This file runs the actions. VynComputerPairing.cpp contains those that concern this computer.

QString VynComputer::Intent::file(const QString& chat, const QString& owner) {
    return VynCreation::directory(owner) + "/setup-" + Files::hashedName(chat);
}

void VynComputer::Intent::save(const QString& owner) const {
    Files::write(file(vyn.chat, owner), encodeJson(*this));
}

std::optional<VynComputer::Intent> VynComputer::Intent::load(const QString& chat, const QString& owner) {
    try {
        const auto content = Files::read(file(chat, owner));
        return content ? std::optional(decodeJson<Intent>(*content)) : std::nullopt;
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

VynComputer::VynComputer(VynIdentity vyn, Session session, VynCLI cli, LocalSetup& localSetup)
    : vyn(std::move(vyn))
    , cli(std::move(cli))
    , session(std::move(session))
    , localSetup(&localSetup) {
    state = Checking;
    movable.setBinding([this] { return placement.value().has_value(); });
    reachable.setBinding([this] { return target.value().has_value(); });
}

void VynComputer::retry() {
    if (retryLocal)
        connectHere();
    else
        check();
}

void VynComputer::resume(const Intent& intent) {
    showInChat = true;
    begin({.created = !intent.local});
}

void VynComputer::move(const VynPlacement& from) {
    if (placement.value() == from)
        begin({.move = from});
}

void VynComputer::continueMove() {
    if (const auto place = placement.value())
        move(*place);
}

void VynComputer::begin(Start start) {
    // Don't start during a reconnection, because that needs the `target`, which is cleared here.
    if (task || reconnecting || !session.token())
        return;
    const bool isSetup = start.local || start.retry || start.created;
    showInChat = showInChat || isSetup;
    retryLocal = start.local;
    placement = std::nullopt;
    target = std::nullopt;
    state = isSetup || start.move ? SettingUp : Checking;
    task = scope.start(run(std::move(start)));
}

Task<> VynComputer::run(Start start) {
    const auto attempt = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    try {
        const auto profile = co_await waitForSetup(co_await perform(start));
        checkCancelled();
        if (!session.token())
            co_return;
        showProfile(profile);
        log.info("Checked computer for attempt %1", attempt);
        if ((start.created || start.retry) && profile.setupState &&
            profile.setupState->state == u"cli_connected") {
            waitingForGreeting = true;
            const auto over = qScopeGuard([this] { waitingForGreeting = false; });
            co_await sleepFor(30s);
        }
    } catch (const std::exception& failure) {
        if (!session.token())
            co_return;
        log.error("Failed %1 for attempt %2, code %3", step, attempt, codeOf(failure));
        problem = describe(failure);
        state = Problem;
    }
}

Task<VynProfile> VynComputer::perform(Start start) {
    step = "profile";
    auto profile = co_await read();
    if (start.move)
        co_return co_await moveFrom(std::move(profile), *start.move);
    if (start.local && profile.available()) {
        step = "pair";
        co_return co_await pair(start.profile, std::nullopt);
    }
    const auto& target = profile.settings.runtimeTarget;
    if (start.retry && profile.setupState && profile.setupState->state == u"failed" &&
        (!target || target->kind != u"local")) {
        step = "restart";
        profile = co_await session.read<VynProfile>(
            APIRequest("/me/assistants/" + pathSegment(vyn.id) + "/setup", HTTPMethod::post));
        if (!profile.matches(vyn, session.account.id))
            throw NetworkError(NetworkError::Kind::unavailable);
    }
    co_return profile;
}

Task<VynProfile> VynComputer::moveFrom(VynProfile profile, VynPlacement from) {
    if (VynPlacement::of(profile) != from)
        throw NetworkError(NetworkError::Kind::unavailable);
    if (const auto* cloud = std::get_if<VynPlacement::Cloud>(&from.place)) {
        step = "move to this computer";
        co_return co_await pair({}, cloud->sandbox);
    }
    step = "move to Cloud";
    co_return co_await CloudMove::run(vyn, profile, from, session);
}

Task<VynProfile> VynComputer::waitForSetup(VynProfile profile) {
    constexpr int maxReads = 60;
    step = "status";
    for (int reads = 0; reads < maxReads && profile.setupState && profile.setupState->state == u"setting_up";
         ++reads) {
        state = SettingUp;
        co_await sleepFor(3s);
        profile = co_await read();
    }
    co_return profile;
}

void VynComputer::showProfile(const VynProfile& profile) {
    placement = VynPlacement::of(profile);
    const auto& runtime = profile.settings.runtimeTarget;
    const auto setup = profile.setupState ? profile.setupState->state : QString();
    if (placement.value() && std::holds_alternative<VynPlacement::Preparing>(placement.value()->place)) {
        state = Interrupted;
    } else if (profile.available()) {
        state = Available;
    } else if (runtime && runtime->kind == u"local") {
        target = VynConnection::current(profile);
        state = Local;
    } else if (setup == u"failed") {
        state = RetryCloud;
    } else if (setup == u"setting_up") {
        problem = tr("Setup is still in progress.");
        state = Problem;
    } else {
        state = Cloud;
    }
    if (state != Cloud && state != Local)
        return;
    showInChat = false;
    try {
        Files::remove(Intent::file(vyn.chat, session.account.id));
    } catch (const FileFailure&) {
        // The computer is then checked again when the chat is opened after a restart.
    }
}

#include "moc_VynComputer.cpp"
