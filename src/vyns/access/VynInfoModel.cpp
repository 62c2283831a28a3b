#include "VynInfoModel.h"

#include "APIRequest.h"
#include "ChatStore.h"
#include "Conversation.h"
#include "FailureReporter.h"
#include "Inbox.h"
#include "LostReply.h"
#include "Membership.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "SharedPromise.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

struct MainChoice {
    std::optional<QString> primaryAssistantId;
};
BOOST_DESCRIBE_STRUCT(MainChoice, (), (primaryAssistantId))

[[noreturn]] void refuse() {
    throw NetworkError(NetworkError::Kind::unavailable);
}

/// The service can list two assistants for the same account. Keeps only the first of them.
void keepOneOfEachAccount(std::vector<ManagedVyn>& vyns) {
    QSet<QString> known;
    std::erase_if(vyns, [&](const ManagedVyn& vyn) {
        const bool isKnown = known.contains(vyn.profile.id);
        known.insert(vyn.profile.id);
        return isKnown;
    });
}

const char* keyOf(ProfileField::Field field) {
    switch (field) {
    case ProfileField::name:
        return "display_name";
    case ProfileField::username:
        return "username";
    case ProfileField::bio:
        return "bio";
    case ProfileField::tickle:
        break;
    }
    refuse();
}

QString textOf(const ManagedVyn::Profile& profile, ProfileField::Field field) {
    if (field == ProfileField::name)
        return profile.displayName;
    return (field == ProfileField::username ? profile.username : profile.bio).value_or(QString());
}

Task<std::monostate> prepared(std::shared_ptr<VynAccess> access) {
    co_await access->prepare();
    co_return std::monostate();
}

} // namespace

VynInfoModel::VynInfoModel(Session session, std::optional<VynIdentity> source)
    : session(std::move(session))
    , source(std::move(source))
    , selected(this->source ? this->source->id : QString()) {
    open.setBinding([this] { return !selected.value().isEmpty(); });
    vyn.setBinding([this] {
        const auto& all = vyns.value();
        const auto current = std::ranges::find_if(all, [this, id = selected.value()](const ManagedVyn& vyn) {
            return vyn.id == id && (!this->source || vyn.identity() == this->source);
        });
        return current == all.end() ? ManagedVyn() : *current;
    });
    offersMain.setBinding([this] { return !mainChoices().empty(); });
}

void VynInfoModel::openAccess() {
    const auto& current = vyn.value();
    if (current.id.isEmpty())
        return;
    ownContacts = makeSharedDeletedLater<VynContacts>(session, current);
    ownConnectors = makeSharedDeletedLater<VynConnectors>(session, current);
    contacts = ownContacts.get();
    connectors = ownConnectors.get();
}

void VynInfoModel::closeAccess() {
    contacts = nullptr;
    connectors = nullptr;
    ownContacts.reset();
    ownConnectors.reset();
}

Task<> VynInfoModel::prepareAccess() {
    if (!ownContacts)
        co_return;
    const SharedTask contactsRead(prepared(ownContacts));
    const SharedTask connectorsRead(prepared(ownConnectors));
    co_await contactsRead.value();
    co_await connectorsRead.value();
}

void VynInfoModel::select(const QString& id) {
    // There is no list to go back to if the panel is for a single agent, or if the agents couldn't be loaded.
    if (busy || source || !loaded)
        return;
    closeAccess();
    selected = id;
    error = QString();
    openAccess();
}

Task<> VynInfoModel::reload() {
    if (busy)
        co_return;
    busy = true;
    const auto ended = qScopeGuard([this] { busy = false; });
    error = QString();
    refused = QString();
    closeAccess();
    try {
        auto known = co_await ManagedVyn::load(session);
        if (!source)
            keepOneOfEachAccount(known);
        // Set this before `vyns`. Otherwise, the panel would briefly show the open agent without the list.
        loaded = true;
        vyns = std::move(known);
        if (open && vyn.value().id.isEmpty())
            error = tr("This Vyn is unavailable.");
    } catch (const std::exception& failure) {
        vyns = std::vector<ManagedVyn>();
        loaded = false;
        error = describe(failure);
    }
    openAccess();
}

std::vector<ManagedVyn> VynInfoModel::mainChoices() const {
    const auto& current = vyn.value();
    if (current.id.isEmpty())
        return {};
    if (!current.main)
        return {current};
    auto others = vyns.value();
    std::erase_if(others, [&](const ManagedVyn& vyn) { return vyn.profile.id == current.profile.id; });
    keepOneOfEachAccount(others);
    return others;
}

bool VynInfoModel::canBecomeMain(const QString& id) const {
    const auto choices = mainChoices();
    return std::ranges::find(choices, id, &ManagedVyn::id) != choices.end();
}

Task<> VynInfoModel::repeatFailed() {
    const auto id = refused;
    // After an outage, the agents are missing, too.
    if (!canBecomeMain(id))
        co_await reload();
    co_await makeMain(id);
}

Task<> VynInfoModel::makeMain(QString id) {
    if (busy || !canBecomeMain(id))
        co_return;
    QString problem;
    bool isLost = false;
    {
        busy = true;
        const auto ended = qScopeGuard([this] { busy = false; });
        error = QString();
        try {
            const auto settings = co_await session.read<MainChoice>(
                APIRequest("/users/me/settings", HTTPMethod::patch).json({{"primary_assistant_id", id}}));
            if (settings.primaryAssistantId != id)
                throw NetworkError(NetworkError::Kind::invalidResponse);
        } catch (const std::exception& failure) {
            problem = describe(failure);
            isLost = isReplyLost(failure);
        }
    }
    co_await reload();
    const auto main = std::ranges::find(vyns.value(), true, &ManagedVyn::main);
    const bool isConfirmed = main != vyns.value().end() && main->id == id;
    if (isConfirmed && isLost)
        problem = QString();
    else if (!isConfirmed && problem.isEmpty())
        problem = tr("Couldn’t confirm the change. Check the current setting before trying again.");
    if (!problem.isEmpty()) {
        error = problem;
        refused = id;
        if (!page)
            session.get<FailureReporter>().reportInBackground(problem, tr("Main Vyn"));
    } else if (error.value().isEmpty()) {
        Q_EMIT mainChanged();
    }
}

void VynInfoModel::checkOpen(const QString& account) const {
    const auto& current = vyn.value();
    if (current.id.isEmpty() || current.profile.id != account)
        refuse();
}

Task<std::optional<ManagedVyn::Profile>> VynInfoModel::profileNow(QString account) const {
    for (const auto& known : co_await ManagedVyn::load(session))
        if (known.profile.id == account)
            co_return known.profile;
    co_return std::nullopt;
}

Task<> VynInfoModel::refreshChat(std::optional<QString> chat) {
    auto& store = session.get<ChatStore>();
    co_await store.inbox.load({});
    if (const auto conversation = chat ? store.retainedConversation(*chat) : nullptr)
        co_await conversation->membership.loadDetails(true);
}

Task<> VynInfoModel::update(APIRequest request, Holds holds) {
    if (busy || vyn.value().id.isEmpty())
        refuse();
    busy = true;
    co_await session.get<PendingWork>().finish(
        scope,
        [this, request = std::move(request), holds = std::move(holds)] { return send(request, holds); },
        vyn.value().name());
}

Task<> VynInfoModel::send(APIRequest request, Holds holds) {
    const auto ended = qScopeGuard([this] { busy = false; });
    const auto current = vyn.value();
    std::optional<ManagedVyn::Profile> profile;
    const auto change = [&]() -> Task<> { profile = co_await session.read<ManagedVyn::Profile>(request); };
    const auto isDone = [&]() -> Task<bool> {
        profile = co_await profileNow(current.profile.id);
        co_return profile.has_value() && holds(*profile);
    };
    co_await changeAndVerify(change, isDone);
    if (!session.token() || profile->id != current.profile.id || !profile->belongs(session.account.id))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    auto changed = vyns.value();
    std::ranges::find(changed, current.id, &ManagedVyn::id)->profile = *profile;
    vyns = std::move(changed);
    auto before = current.profile;
    before.visibility = profile->visibility;
    if (before != *profile)
        scope.start(refreshChat(current.chat));
}

Task<> VynInfoModel::setVisibility(int visibility) {
    const auto current = vyn.value();
    if (current.id.isEmpty() || visibility < 0 || visibility > 2 || (visibility == 0 && current.main))
        refuse();
    const auto holds = [visibility](const ManagedVyn::Profile& profile) {
        return profile.visibility == visibility;
    };
    co_await update(APIRequest(current.path(), HTTPMethod::patch).json({{"visibility", visibility}}), holds);
    if (!holds(vyn.value().profile))
        throw NetworkError(NetworkError::Kind::invalidResponse);
}

Task<> VynInfoModel::save(ProfileField::Field field, QString text, QString account) {
    checkOpen(account);
    if (ProfileField::validation(field, text))
        refuse();
    const auto value = ProfileField::normalized(field, text);
    co_await update(
        APIRequest(vyn.value().path(), HTTPMethod::patch).json({{keyOf(field), value}}),
        [field, value](const ManagedVyn::Profile& profile) { return textOf(profile, field) == value; });
}

Task<> VynInfoModel::upload(QByteArray photo, QString account) {
    checkOpen(account);
    const auto& current = vyn.value();
    co_await update(
        APIRequest(current.path() + "/avatar", HTTPMethod::post).multipart("avatar.jpg", "image/jpeg", photo),
        [before = current.profile.avatarUrl](const ManagedVyn::Profile& profile) {
            return profile.avatarUrl != before;
        });
}

#include "moc_VynInfoModel.cpp"
