#include "Keyring.h"

#include "SecretsFailure.h"

#include <QCoreApplication>
#include <libsecret/secret.h>

namespace {

using Reason = SecretsFailure::Reason;

const SecretSchema schema = {
    .name = "com.vyn.VynOS",
    .flags = SECRET_SCHEMA_NONE,
    .attributes = {{"service", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"account", SECRET_SCHEMA_ATTRIBUTE_STRING}}};

template <auto release>
struct Release {
    void operator()(auto* object) const { release(object); }
};
template <class T>
using Reference = std::unique_ptr<T, Release<g_object_unref>>;
using Attributes = std::unique_ptr<GHashTable, Release<g_hash_table_unref>>;
using Value = std::unique_ptr<SecretValue, Release<secret_value_unref>>;

Reason reasonOf(const GError& error) {
    if (error.domain == SECRET_ERROR && error.code == SECRET_ERROR_IS_LOCKED)
        return Reason::locked;
    const bool nobodyAnswers = error.domain == G_DBUS_ERROR && (error.code == G_DBUS_ERROR_SERVICE_UNKNOWN ||
                                                                error.code == G_DBUS_ERROR_NAME_HAS_NO_OWNER);
    return nobodyAnswers ? Reason::missing : Reason::failed;
}

/// Gives the call a place for its error, and throws what it finds there.
template <class Call>
auto checked(Call call) {
    GError* error = nullptr;
    const auto result = call(&error);
    if (error) {
        const SecretsFailure failure(reasonOf(*error), error->code);
        g_error_free(error);
        throw failure;
    }
    return result;
}

/// Looks for one item with the person's default collection open: in a locked one, an item can't be told from
/// a missing one.
class Search {
public:
    Search(const QString& service, const QString& account)
        : attributes(secret_attributes_build(&schema, "service", qUtf8Printable(service), "account",
                                             qUtf8Printable(account), nullptr))
        , connection(connect())
        , collection(checked([&](GError** error) {
            return secret_collection_for_alias_sync(connection.get(), SECRET_COLLECTION_DEFAULT,
                                                    SECRET_COLLECTION_NONE, nullptr, error);
        })) {
        if (collection && secret_collection_get_locked(collection.get()))
            unlock(collection.get());
    }

    /// Lives as long as this search; null when there is none.
    Reference<SecretItem> item() const {
        GList* const found = checked([&](GError** error) {
            return secret_service_search_sync(connection.get(), &schema, attributes.get(), SECRET_SEARCH_NONE,
                                              nullptr, error);
        });
        if (!found)
            return nullptr;
        Reference<SecretItem> item(SECRET_ITEM(g_object_ref(found->data)));
        g_list_free_full(found, g_object_unref);
        if (secret_item_get_locked(item.get()))
            unlock(item.get());
        return item;
    }

    void create(const QString& label, SecretValue* value) {
        if (!collection)
            makeCollection();
        const Reference<SecretItem> item(checked([&](GError** error) {
            return secret_item_create_sync(collection.get(), &schema, attributes.get(), qUtf8Printable(label),
                                           value, SECRET_ITEM_CREATE_REPLACE, nullptr, error);
        }));
    }

private:
    static SecretService* connect() {
        const Reference<GDBusConnection> bus(g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr));
        if (!bus)
            throw SecretsFailure(Reason::missing);
        // GIO would end the program together with its bus.
        g_dbus_connection_set_exit_on_close(bus.get(), false);
        // Not the object that libsecret shares: once the service has restarted, that one fails for good.
        return checked([](GError** error) {
            return secret_service_open_sync(SECRET_TYPE_SERVICE, nullptr, SECRET_SERVICE_OPEN_SESSION,
                                            nullptr, error);
        });
    }

    /// Asks the person. There is no taking this back: libsecret may hang when a question is cancelled.
    void unlock(gpointer object) const {
        GList objects = {.data = object};
        const auto unlocked = checked([&](GError** error) {
            return secret_service_unlock_sync(connection.get(), &objects, nullptr, nullptr, error);
        });
        if (unlocked == 0)
            throw SecretsFailure(Reason::locked);
    }

    void makeCollection() {
        const auto label = QCoreApplication::translate("Secrets", "Default keyring");
        // The error of a refusal says nothing of it.
        collection.reset(secret_collection_create_sync(connection.get(), qUtf8Printable(label),
                                                       SECRET_COLLECTION_DEFAULT,
                                                       SECRET_COLLECTION_CREATE_NONE, nullptr, nullptr));
        if (!collection)
            throw SecretsFailure(Reason::locked);
    }

    Attributes attributes;
    Reference<SecretService> connection;
    Reference<SecretCollection> collection;
};

} // namespace

std::optional<QByteArray> Keyring::read(const QString& service, const QString& account) {
    const Search search(service, account);
    const auto item = search.item();
    if (!item)
        return std::nullopt;
    checked([&](GError** error) { return secret_item_load_secret_sync(item.get(), nullptr, error); });
    const Value value(secret_item_get_secret(item.get()));
    gsize size = 0;
    const auto* const data = secret_value_get(value.get(), &size);
    return QByteArray(data, qsizetype(size));
}

void Keyring::write(const QString& service, const QString& account, const QByteArray& data) {
    Search search(service, account);
    const Value value(secret_value_new(data.constData(), data.size(), "text/plain"));
    if (const auto item = search.item())
        checked([&](GError** error) {
            return secret_item_set_secret_sync(item.get(), value.get(), nullptr, error);
        });
    else
        search.create(QStringLiteral("Vyn OS (%1)").arg(account), value.get());
}

void Keyring::remove(const QString& service, const QString& account) {
    const Search search(service, account);
    if (const auto item = search.item())
        checked([&](GError** error) { return secret_item_delete_sync(item.get(), nullptr, error); });
}
