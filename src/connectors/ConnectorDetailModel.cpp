#include "ConnectorDetailModel.h"

#include "DateText.h"
#include "Dates.h"
#include "Desktop.h"
#include "Hosts.h"

namespace {

using Status = Connector::Status;

/// Returns the time as text, or empty if it can't be parsed.
QString momentOf(const std::optional<QString>& time, const char* fields) {
    const auto date = dateFromIso(time.value_or(QString()));
    return date ? dateText(*date, fields) : QString();
}

} // namespace

void ConnectorDetailModel::begin() {
    update();
}

void ConnectorDetailModel::update() {
    std::optional<Connector> known;
    QString owner;
    changes.observe([&] {
        known = list->page;
        owner = list->account;
    });
    // The connector has disappeared from the list, and this page is about to close.
    if (!known)
        return;
    const auto state = known->status();
    provider = known->id();
    name = known->name();
    description = known->provider.description;
    connected = known->connection.has_value();
    const bool canConnect = state != Status::connected && known->canSignIn();
    action = !canConnect ? QString() : connected ? tr("Reconnect") : tr("Connect");
    note = canConnect || state == Status::connected ? QString()
           : known->id() == u"plaid"                ? tr("Manage bank connections in Vyn OS on your iPhone.")
                                     : tr("Sign-in is unavailable for this service on this computer.");
    choosesFiles = known->id() == u"google_drive" && state == Status::connected;
    question = tr("Disconnect %1?").arg(known->name());
    consequence = tr("Disconnecting removes access to %1 for %2 and any Vyns using this connection.")
                      .arg(known->name(), owner);
    if (known->connection)
        describeConnection(*known);
    else
        describeSetup(known->provider, known->setup());
}

void ConnectorDetailModel::describeSetup(const Connector::Provider& provider, const QString& setup) {
    const auto access = provider.defaultAccess();
    std::vector<Fact> rows{{tr("Provided by"), "Vyn OS"}};
    if (!setup.isEmpty())
        rows.push_back({tr("Sign-in method"), setup});
    if (!access && !provider.defaultScopes.isEmpty())
        rows.push_back({tr("Requested permissions"), QString::number(provider.defaultScopes.size())});
    facts.set(std::move(rows));
    accessTitle = access ? access->label : QString();
    accessDetail = access ? access->description : QString();
    capabilities.set({});
    remark = QString();
}

void ConnectorDetailModel::describeConnection(const Connector& connector) {
    const auto& connection = *connector.connection;
    const auto state = connector.status();
    status = Connector::title(state);
    healthy = state == Status::connected;
    account = connection.label().value_or(QString());
    std::vector<Fact> rows;
    for (const auto& [title, value] :
         {std::pair(tr("Connected on"), momentOf(connection.createdAt, "yMMMd")),
          std::pair(tr("Last used"), momentOf(connection.lastUsedAt, "yMMMdjmm"))})
        if (!value.isEmpty())
            rows.push_back({title, value});
    facts.set(std::move(rows));
    accessTitle = QString();

    const bool isValid = state != Status::reconnectRequired;
    const auto all =
        isValid ? connection.capabilities.value_or(std::vector<Capability>()) : std::vector<Capability>();
    if (!isValid)
        remark = tr("Sign in to %1 again to restore access.").arg(connector.name());
    else if (!all.empty())
        remark = QString();
    else if (state == Status::limited)
        remark = tr("Some permissions are missing. Reconnect to review access.");
    else if (connector.provider.reportsGrantedScopes && !connection.missingScopes)
        remark = tr("We couldn’t verify which permissions were granted.");
    else
        remark = QString();
    capabilities.set(all);
}

void ConnectorDetailModel::chooseFiles() {
    openAddress("https://" + Hosts::current().web + "/app/settings/connectors");
}

#include "moc_ConnectorDetailModel.cpp"
