#include "APIRequest.h"
#include "Connector.h"
#include "NameOrder.h"
#include "NetworkError.h"
#include "ServiceText.h"
#include "SharedPromise.h"

#include <QCoreApplication>
#include <algorithm>

// The functions of `Connector` that send requests.

namespace {

struct Connections {
    std::vector<Connector::Connection> integrations;
};
BOOST_DESCRIBE_STRUCT(Connections, (), (integrations))

void sort(std::vector<Connector>& connectors) {
    std::ranges::stable_sort(connectors, [order = nameOrder()](const Connector& one, const Connector& other) {
        return one.canSignIn() != other.canSignIn() ? one.canSignIn()
                                                    : order.compare(one.name(), other.name()) < 0;
    });
}

bool isPlainID(const QString& id) {
    return !id.isEmpty() && std::ranges::all_of(id.toUcs4(), [](uint character) {
        return QChar::isLetterOrNumber(character) || character == '_' || character == '-';
    });
}

} // namespace

Task<std::vector<Connector>> Connector::load(Session session) {
    const SharedTask providersRead(
        session.read<std::vector<Provider>>(APIRequest("/integrations/providers", HTTPMethod::get)));
    const SharedTask connectionsRead(connections(session));
    const auto providers = co_await providersRead.value();
    const auto connections = co_await connectionsRead.value();
    checkCancelled();
    if (!session.token())
        throw Interrupted();

    std::vector<Connector> connectors;
    for (const auto& provider : providers) {
        const auto own = std::ranges::find(connections, provider.provider, &Connection::provider);
        Connector connector{.provider = provider};
        if (own != connections.end())
            connector.connection = *own;
        if (!isHidden(connector.id()) && (connector.connection || !connector.setup().isEmpty()))
            connectors.push_back(std::move(connector));
    }
    sort(connectors);
    co_return connectors;
}

Task<std::vector<Connector::Connection>> Connector::connections(Session session) {
    const auto list = co_await session.read<Connections>(APIRequest("/integrations", HTTPMethod::get));
    const auto isOwn = [&](const Connection& connection) { return connection.userId == session.account.id; };
    if (!std::ranges::all_of(list.integrations, isOwn))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return list.integrations;
}

Task<> Connector::connect(Connector connector, Session session, Authenticate authenticate) {
    if (!connector.canSignIn())
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto authorization = co_await session.read<Authorization>(
        APIRequest("/integrations/oauth/initiate", HTTPMethod::post).json({{"provider", connector.id()}}));
    checkCancelled();
    if (authorization.provider != connector.id() || authorization.state.isEmpty() ||
        !secureURL(authorization.authorizationUrl))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    const auto callback = co_await authenticate(authorization);
    checkCancelled();
    if (!session.token())
        throw Interrupted();
    if (!authorization.accepts(callback))
        throw NetworkError::serverError(
            QCoreApplication::translate("Connector", "Couldn’t confirm the connection to %1. Try again.")
                .arg(connector.name()));
}

Task<> Connector::disconnect(Connector connector, Session session) {
    if (!connector.connection || !isPlainID(connector.id()))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_await session.perform(APIRequest("/integrations/" + connector.id(), HTTPMethod::delete_));
}
