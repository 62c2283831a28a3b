#include "Areas.h"
#include "People.h"

#include <QSet>
#include <algorithm>

namespace service {

namespace {

struct Entry {
    QString kind;
    QString title;
    QJsonObject fields;
    std::optional<QString> notes;
};
BOOST_DESCRIBE_STRUCT(Entry, (), (kind, title, fields, notes))

/// The standard fields of a kind. Clients may store additional ones.
const QSet<QString>& fieldsOf(const QString& kind) {
    static const std::map<QString, QSet<QString>> all{
        {"phone", {"number"}},
        {"address", {"line1", "line2", "city", "state", "zip", "country"}},
        {"health_insurance", {"company", "plan", "member_id", "group_number"}},
        {"card",
         {"cardholder_name", "number", "expiry_month", "expiry_year", "security_code", "billing_zip"}},
        {"login", {"username", "password", "websites", "authenticator_key"}}};
    const auto known = all.find(kind);
    if (known == all.end())
        throw Refusal{400, "There is no such kind of record."};
    return known->second;
}

bool isValue(const QJsonValue& value) {
    const auto isText = [](const QJsonValue& element) { return element.isString(); };
    return value.isString() || (value.isArray() && std::ranges::all_of(value.toArray(), isText));
}

Entry entryIn(const Call& call) {
    auto entry = call.body<Entry>();
    fieldsOf(entry.kind);
    if (entry.title.trimmed().isEmpty())
        throw Refusal{400, "A record needs a title."};
    if (!std::ranges::all_of(entry.fields, isValue))
        throw Refusal{400, "A field is a text or a list of texts."};
    return entry;
}

const VaultRecord& ownRecord(const Service& service, const Call& call) {
    const auto* record = service.world.vault.find(call.segment("id"));
    if (!record || record->account != call.caller.id)
        throw Refusal{404, "There is no such record."};
    return *record;
}

QJsonObject shown(const VaultRecord& record) {
    QJsonObject shown{{"id", record.id},       {"user_id", record.account}, {"kind", record.kind},
                      {"title", record.title}, {"fields", record.fields},   {"updated_at", record.changed}};
    if (record.notes)
        shown["notes"] = *record.notes;
    return shown;
}

/// Lists the account's records, the last changed first.
QJsonValue list(const Service& service, const Call& call) {
    std::vector<const VaultRecord*> own;
    for (const auto& [id, record] : service.world.vault)
        if (record.account == call.caller.id)
            own.push_back(&record);
    std::ranges::stable_sort(own, std::greater(), &VaultRecord::changed);
    return pageOf(call, own, shown, "skip");
}

QJsonValue add(Service& service, const Call& call) {
    const auto entry = entryIn(call);
    return shown(service.world.vault.add({.id = newId(),
                                          .account = call.caller.id,
                                          .kind = entry.kind,
                                          .title = entry.title,
                                          .notes = entry.notes,
                                          .fields = entry.fields,
                                          .changed = service.world.stamp()}));
}

/// Keeps the additional fields that other clients have stored.
QJsonValue change(Service& service, const Call& call) {
    const auto entry = entryIn(call);
    const auto& known = ownRecord(service, call);
    if (entry.kind != known.kind)
        throw Refusal{400, "A record stays what it is."};
    auto fields = known.fields;
    for (const auto& field : fieldsOf(entry.kind))
        fields.remove(field);
    for (auto field = entry.fields.begin(); field != entry.fields.end(); ++field)
        fields[field.key()] = field.value();
    auto& record = service.world.vault.edit(known.id);
    record.title = entry.title;
    record.notes = entry.notes;
    record.fields = fields;
    record.changed = service.world.stamp();
    return shown(record);
}

QJsonValue remove(Service& service, const Call& call) {
    service.world.vault.remove(QString(ownRecord(service, call).id));
    return QJsonObject();
}

} // namespace

void serveVault(Service& service) {
    auto& api = service.api;
    api.route("GET", "/vault-items", [&](const Call& call) { return list(service, call); });
    api.route("POST", "/vault-items", [&](const Call& call) { return add(service, call); });
    api.route("PUT", "/vault-items/{id}", [&](const Call& call) { return change(service, call); });
    api.route("DELETE", "/vault-items/{id}", [&](const Call& call) { return remove(service, call); });
}

} // namespace service
