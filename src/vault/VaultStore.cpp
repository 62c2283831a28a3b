#include "VaultStore.h"

#include "APIRequest.h"
#include "Clock.h"
#include "IdText.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "SystemEvents.h"
#include "UserAuthentication.h"

#include <QGuiApplication>
#include <QScopeGuard>
#include <set>

VaultStore::VaultStore(Session session)
    : SessionPart(std::move(session)) {
    editing.setBinding([this] { return draft.value().has_value(); });
    connect(&SystemEvents::shared(), &SystemEvents::userLeft, this, &VaultStore::lock);
}

void VaultStore::lock() {
    if (unlocked && hasChanges())
        suspendedDraft = draft.value();
    ++generation;
    unlocking.cancel();
    unlocked = false;
    busy = writing.value();
    unavailable = false;
    items = std::vector<VaultItem>();
    draft = std::nullopt;
    error = QString();
}

bool VaultStore::hasChanges() const {
    const auto& written = draft.value();
    if (!written)
        return false;
    const auto& known = items.value();
    const auto found = std::ranges::find(known, written->id.value_or(QString()), &VaultItem::id);
    return written->differsFrom(found == known.end() ? VaultDraft(written->kind) : VaultDraft(*found));
}

// Unlocking

void VaultStore::startUnlocking() {
    auto* const window = QGuiApplication::focusWindow();
    if (window && !unlocking)
        unlocking = scope.start(unlock(window));
}

Task<> VaultStore::unlock(QPointer<QWindow> window) {
    if (window && window->isActive())
        co_await unlockWithAuthentication([this, window] { return confirmOwner(window); });
}

Task<bool> VaultStore::confirmOwner(QPointer<QWindow> window) {
    const auto answered = qScopeGuard([this] {
        askingPassword = false;
        checkingPassword = false;
        passwordWasWrong = false;
        password = {};
    });
    if (!co_await UserAuthentication::confirm("com.vyn.VynOS.unlock-vault",
                                              [this](bool again) { return askPassword(again); }))
        co_return false;
    // Wait until the desktop's dialog has returned the focus. If the user has switched to another window, the
    // vault stays locked.
    for (int pauses = 0; window && !window->isActive(); ++pauses) {
        if (pauses == 20)
            co_return false;
        co_await sleepFor(50ms);
    }
    co_return !window.isNull();
}

Task<std::optional<QByteArray>> VaultStore::askPassword(bool again) {
    askingPassword = true;
    password = {};
    checkingPassword = false;
    passwordWasWrong = again;
    const auto given = co_await password;
    passwordWasWrong = false;
    checkingPassword = true;
    co_return given;
}

Task<> VaultStore::unlockWithAuthentication(Authenticate authenticate) {
    if (busy || unlocked || !session.token())
        co_return;
    const int begun = generation;
    busy = true;
    error = QString();
    bool isOwner = false;
    try {
        isOwner = co_await authenticate();
        checkCancelled();
    } catch (...) {
        isOwner = false;
    }
    if (begun != generation)
        co_return;
    busy = false;
    unlocked = isOwner && session.token();
    if (unlocked)
        co_await reload();
    else
        error = tr("Vault is locked. Try again to unlock it.");
}

// Records

bool VaultStore::isOwn(const VaultItem& item) const {
    return item.userId == session.account.id && isID(item.id);
}

std::vector<VaultItem> VaultStore::itemsWithout(const QString& id) const {
    auto others = items.value();
    std::erase_if(others, [&](const VaultItem& item) { return item.id == id; });
    return others;
}

Task<std::vector<VaultItem>> VaultStore::load() {
    const int begun = generation;
    std::vector<VaultItem> loaded;
    std::set<QString> ids;
    for (bool hasMore = true; hasMore && begun == generation;) {
        auto page = co_await session.read<VaultPage>(
            APIRequest("/vault-items", HTTPMethod::get,
                       Parameters{{"limit", "100"}, {"skip", QString::number(loaded.size())}}));
        hasMore = page.hasMore;
        if (hasMore && page.items.empty())
            throw NetworkError(NetworkError::Kind::invalidResponse);
        for (auto& item : page.items) {
            if (!isOwn(item) || !ids.insert(item.id).second)
                throw NetworkError(NetworkError::Kind::invalidResponse);
            loaded.push_back(std::move(item));
        }
    }
    co_return loaded;
}

Task<> VaultStore::reload() {
    if (!unlocked || busy)
        co_return;
    const int begun = generation;
    busy = true;
    error = QString();
    std::optional<std::vector<VaultItem>> loaded;
    auto problem = tr("Couldn’t load Vault. Check your connection and try again.");
    try {
        loaded = co_await load();
    } catch (const std::exception& failure) {
        if (NetworkError::is(failure, NetworkError::Kind::emailSignInRequired))
            problem = describe(failure);
    }
    if (begun != generation)
        co_return;
    items = loaded.value_or(std::vector<VaultItem>());
    unavailable = !loaded;
    if (!loaded)
        error = problem;
    else if (!draft.value())
        draft = std::exchange(suspendedDraft, std::nullopt);
    busy = false;
}

Task<std::optional<VaultItem>> VaultStore::findAdded(VaultDraft written) {
    std::set<QString> known;
    for (const auto& item : items.value())
        known.insert(item.id);
    try {
        for (auto& item : co_await load())
            if (!known.contains(item.id) && written.isSavedIn(item))
                co_return item;
    } catch (const std::exception&) {
        // It stays unknown whether the record was saved.
    }
    co_return std::nullopt;
}

auto VaultStore::beginWriting() {
    busy = true;
    writing = true;
    error = QString();
    return qScopeGuard([this] {
        writing = false;
        busy = false;
    });
}

Task<> VaultStore::save() {
    const auto written = draft.value();
    if (!unlocked || busy || unavailable || !written || !written->validation().isEmpty())
        co_return;
    const int begun = generation;
    const auto ended = beginWriting();
    std::optional<VaultItem> answer;
    bool isUnknown = false;
    try {
        answer = co_await session.read<VaultItem>(written->request());
    } catch (const std::exception& failure) {
        isUnknown = isReplyLost(failure);
    }
    if (isUnknown && !written->id)
        answer = co_await findAdded(*written);
    if (begun != generation) {
        // The vault was locked in the meantime. If the record is saved, don't restore its draft, because it
        // could be saved twice.
        if (answer)
            suspendedDraft = std::nullopt;
        co_return;
    }
    if (!answer || !isOwn(*answer) || answer->kind != written->kind ||
        (written->id && answer->id != written->id)) {
        error = written->id
                    ? tr("Couldn’t confirm the save. Your entries are still here.")
                    : tr("Couldn’t confirm the save. Check Vault before trying again to avoid a duplicate.");
        co_return;
    }
    auto now = itemsWithout(answer->id);
    now.insert(now.begin(), std::move(*answer));
    items = std::move(now);
    draft = std::nullopt;
    Q_EMIT saved();
}

Task<> VaultStore::remove() {
    const auto id = draft.value() ? draft.value()->id : std::nullopt;
    if (!unlocked || busy || !id || itemsWithout(*id).size() == items.value().size())
        co_return;
    const int begun = generation;
    const auto ended = beginWriting();
    bool isGone = false;
    try {
        co_await session.perform(APIRequest("/vault-items/" + *id, HTTPMethod::delete_));
        isGone = true;
    } catch (const NetworkError& refusal) {
        // An earlier attempt may have succeeded, with only its response lost.
        isGone = refusal.status == 404;
    } catch (...) {
        isGone = false;
    }
    if (begun != generation) {
        if (isGone)
            suspendedDraft = std::nullopt;
        co_return;
    }
    if (isGone) {
        items = itemsWithout(*id);
        draft = std::nullopt;
    } else {
        error = tr("Couldn’t confirm deletion. Check your connection and try again.");
    }
}

#include "moc_VaultStore.cpp"
