#include "ManagedVyn.h"

#include "APIRequest.h"
#include "IdText.h"
#include "NameOrder.h"
#include "NetworkError.h"

#include <QSet>
#include <algorithm>

namespace {

struct Accounts {
    std::vector<ManagedVyn::Profile> agents;
};
BOOST_DESCRIBE_STRUCT(Accounts, (), (agents))

/// Returns the assistant's account, or null if the two lists disagree or if the agent isn't the user's.
const ManagedVyn::Profile* accountOf(const VynProfile& assistant, const Accounts& accounts,
                                     const QString& owner) {
    const auto& user = assistant.agentUser;
    if (assistant.userId != owner || assistant.creatorUserId != owner || assistant.projectId ||
        !isID(assistant.id) || (user && user->id != assistant.accountUserId) ||
        std::ranges::count(accounts.agents, assistant.accountUserId, &ManagedVyn::Profile::id) != 1)
        return nullptr;
    const auto account =
        std::ranges::find(accounts.agents, assistant.accountUserId, &ManagedVyn::Profile::id);
    return account->belongs(owner) ? &*account : nullptr;
}

void sort(std::vector<ManagedVyn>& vyns) {
    const auto order = nameOrder();
    std::ranges::stable_sort(vyns, [&](const ManagedVyn& one, const ManagedVyn& other) {
        return one.main != other.main ? one.main : order(one.profile.displayName, other.profile.displayName);
    });
}

} // namespace

bool ManagedVyn::Profile::belongs(const QString& owner) const {
    return creatorUserId == owner && userType == 1 && isActive && id != owner && isID(id);
}

QString ManagedVyn::path() const {
    return "/users/me/agents/" + pathSegment(profile.id);
}

std::optional<VynIdentity> ManagedVyn::identity() const {
    if (!chat || !isID(*chat))
        return std::nullopt;
    return VynIdentity{.id = id, .chat = *chat, .agent = profile.id};
}

Task<std::vector<ManagedVyn>> ManagedVyn::load(Session session) {
    if (session.currentProfile().userType == 1)
        throw NetworkError(NetworkError::Kind::unavailable);
    const SharedTask assistantsRead(
        session.read<std::vector<VynProfile>>(APIRequest("/me/assistants", HTTPMethod::get)));
    const SharedTask accountsRead(session.read<Accounts>(APIRequest("/users/me/agents", HTTPMethod::get)));
    const auto assistants = co_await assistantsRead.value();
    const auto accounts = co_await accountsRead.value();
    if (!session.token())
        throw Interrupted();

    std::vector<ManagedVyn> vyns;
    QSet<QString> known;
    for (const auto& assistant : assistants)
        if (const auto* account = accountOf(assistant, accounts, session.account.id)) {
            if (known.contains(assistant.id))
                throw NetworkError(NetworkError::Kind::invalidResponse);
            known.insert(assistant.id);
            vyns.push_back({.id = assistant.id,
                            .chat = assistant.conversationId,
                            .main = assistant.isPrimary.value_or(false),
                            .profile = *account});
        }
    if (std::ranges::count(vyns, true, &ManagedVyn::main) > 1)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    sort(vyns);
    co_return vyns;
}

#include "moc_ManagedVyn.cpp"
