#include "ConnectorReviewModel.h"

#include "ConnectorSignIn.h"
#include "NetworkError.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

/// Loads the connector's current state. Throws if it can't be used.
Task<Connector> offered(ConnectorGrant grant, Session session) {
    const auto connectors = co_await Connector::load(session);
    const auto found = std::ranges::find(connectors, grant.provider, &Connector::id);
    if (found == connectors.end() || !(found->canSignIn() || found->isConnected()))
        throw NetworkError(NetworkError::Kind::unavailable);
    co_return *found;
}

bool hasChanged(const Connector& shown, const Connector& now) {
    const auto labelOf = [](const Connector& connector) {
        return connector.connection ? connector.connection->label() : std::nullopt;
    };
    return shown.status() != now.status() ||
           (labelOf(shown) && labelOf(now) && labelOf(shown) != labelOf(now));
}

} // namespace

ConnectorReviewModel::ConnectorReviewModel() {
    const auto deriveService = [this]<class T>(ObservedValue<T>& property, auto value) {
        property.setBinding(
            [this, value]() -> T { return service.value() ? T(value(*service.value())) : T(); });
    };
    deriveService(provider, [](const Connector& known) { return known.id(); });
    deriveService(name, [](const Connector& known) { return known.name(); });
    deriveService(connected, [](const Connector& known) { return known.isConnected(); });
    deriveService(limited,
                  [](const Connector& known) { return known.status() == Connector::Status::limited; });
    deriveService(account, [](const Connector& known) {
        return known.isConnected() ? known.connection->label().value_or(QString())
                                   : tr("Sign in to %1 to continue.").arg(known.name());
    });
    derive(details, [](const ChatDecision& card) {
        QStringList lines{card.heading()};
        lines += card.information();
        for (auto& line : lines)
            line = ChatDecision::visible(line);
        return lines;
    });
    target.onChange(this, &ConnectorReviewModel::retry);
}

// Each of these functions cancels the previous attempt, because nothing reports that the person has closed
// its page in the browser.

void ConnectorReviewModel::retry() {
    scope.abandonAll();
    scope.start(load());
}

void ConnectorReviewModel::signIn() {
    scope.abandonAll();
    scope.start(prepare(false));
}

void ConnectorReviewModel::connectAndApprove() {
    scope.abandonAll();
    scope.start(prepare(true));
}

Task<> ConnectorReviewModel::load() {
    loading = true;
    failure = QString();
    const auto done = qScopeGuard([this] { loading = false; });
    try {
        const auto shown = target.value();
        service = co_await offered(*shown.card.connectorRequest(), *shown.session);
    } catch (const std::exception& problem) {
        failure = describe(problem);
    }
}

/// Signs in if necessary. Only approves a connection that the person has seen: if it has changed in the
/// meantime, they have to look at it again.
Task<> ConnectorReviewModel::prepare(bool approves) {
    const auto shown = target.value();
    const auto grant = *shown.card.connectorRequest();
    connecting = true;
    failure = QString();
    const auto done = qScopeGuard([this] { connecting = false; });
    try {
        auto now = co_await offered(grant, *shown.session);
        if (!service.value() || hasChanged(*service.value(), now))
            throw NetworkError::serverError(tr("The connection changed. Reopen this request."));
        if (!now.isConnected()) {
            co_await Connector::connect(now, *shown.session, signInWithBrowser);
            now = co_await offered(grant, *shown.session);
        }
        if (!now.isConnected())
            throw NetworkError::serverError(tr("Couldn’t confirm access to %1. Try again.").arg(now.name()));
        service = now;
        if (approves && current)
            approve("approve");
    } catch (const std::exception& problem) {
        failure = describe(problem);
    }
}

#include "moc_ConnectorReviewModel.cpp"
