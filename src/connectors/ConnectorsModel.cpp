#include "ConnectorsModel.h"

#include "ConnectorSignIn.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "OpenedAddresses.h"
#include "PendingWork.h"
#include "ProgramWindows.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

ConnectorsModel::Row rowOf(const Connector& connector) {
    const auto status = connector.status();
    const bool needsSignIn =
        status == Connector::Status::reconnectRequired || status == Connector::Status::limited;
    const bool isPhoneOnly = !connector.connection && !connector.canSignIn();
    return {.provider = connector.id(),
            .name = connector.name(),
            .account = connector.connection ? connector.connection->label().value_or(QString()) : QString(),
            .setup = isPhoneOnly ? connector.setup() : QString(),
            .warning = needsSignIn ? Connector::title(status) : QString()};
}

} // namespace

ConnectorsModel::ConnectorsModel() {
    empty.setBinding([this] { return connectors.value().empty(); });
    page.setBinding([this]() -> std::optional<Connector> {
        const auto& all = connectors.value();
        const auto found = std::ranges::find(all, selected.value(), &Connector::id);
        return found == all.end() ? std::nullopt : std::optional(*found);
    });
    pageOpen.setBinding([this] { return page.value().has_value(); });
    connectors.onChange(this, &ConnectorsModel::update);
    search.onChange(this, &ConnectorsModel::update);
}

void ConnectorsModel::begin() {
    session = app->session();
    account.setBinding([this] { return session->currentProfile().label(); });
    // The user may complete the sign-in after cancelling it here, or may have started it in another window.
    connect(&OpenedAddresses::shared(), &OpenedAddresses::opened, this, [this](const QString& address) {
        if (!busy && isConnectorCallback(QUrl(address)))
            load();
    });
    load();
}

void ConnectorsModel::update() {
    std::vector<Row> withAccount, others;
    for (const auto& connector : connectors.value())
        if (connector.matches(search))
            (connector.connection ? withAccount : others).push_back(rowOf(connector));
    connected.set(std::move(withAccount));
    available.set(std::move(others));
}

void ConnectorsModel::openFirst() {
    const auto& found = connected.count > 0 ? connected : available;
    selected = found.count > 0 ? found.at(0).provider : QString();
}

void ConnectorsModel::load() {
    start([this] { return read(); });
}

void ConnectorsModel::connectSelected() {
    if (const auto& shown = page.value())
        start([this, connector = *shown] { return signInTo(connector); });
}

void ConnectorsModel::disconnectSelected() {
    if (const auto& shown = page.value())
        start([this, connector = *shown] { return disconnectFrom(connector); });
}

void ConnectorsModel::start(Work work) {
    scope.abandonAll();
    busy = true;
    failure = QString();
    scope.start(run(std::move(work)));
}

Task<> ConnectorsModel::run(Work work) {
    const auto ended = qScopeGuard([this] { busy = false; });
    try {
        co_await work();
    } catch (const std::exception& problem) {
        failure = describe(problem);
    }
}

Task<> ConnectorsModel::read() {
    co_await session->get<PendingWork>().changesEnded();
    connectors = co_await Connector::load(*session);
}

Task<> ConnectorsModel::signInTo(Connector connector) {
    co_await Connector::connect(connector, *session,
                                [this](Connector::Authorization authorization) -> Task<QString> {
                                    signingIn = true;
                                    const auto ended = qScopeGuard([this] { signingIn = false; });
                                    const auto address = co_await signInWithBrowser(authorization);
                                    // Return from the browser to the settings window.
                                    ProgramWindows::shared().open("settings");
                                    co_return address;
                                });
    co_await read();
    const auto& all = connectors.value();
    const auto now = std::ranges::find(all, connector.id(), &Connector::id);
    if (now == all.end() || !now->isConnected())
        throw NetworkError::serverError(tr("Couldn’t verify this connection. Refresh to check its status."));
}

Task<> ConnectorsModel::disconnectFrom(Connector connector) {
    const auto change = [connector, session = *session] { return Connector::disconnect(connector, session); };
    const auto holds = [connector, session = *session]() -> Task<bool> {
        const auto left = co_await Connector::connections(session);
        co_return std::ranges::find(left, connector.id(), &Connector::Connection::provider) == left.end();
    };
    co_await session->get<PendingWork>().finish([=] { return changeAndVerify(change, holds); });
    auto rest = connectors.value();
    std::ranges::find(rest, connector.id(), &Connector::id)->connection.reset();
    connectors = std::move(rest);
    co_await read();
}

#include "moc_ConnectorsModel.cpp"
