#include "Keyring.h"

#include "SecretsFailure.h"

#include <QCoreApplication>
#include <libsecret/secret.h>

namespace {

using Reason = SecretsFailure::Reason;

constexpr auto secretService = "org.freedesktop.secrets";
constexpr auto promptInterface = "org.freedesktop.Secret.Prompt";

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
using Variant = std::unique_ptr<GVariant, Release<g_variant_unref>>;
using Value = std::unique_ptr<SecretValue, Release<secret_value_unref>>;

Reason reasonOf(const GError& error) {
    if (error.domain == SECRET_ERROR && error.code == SECRET_ERROR_IS_LOCKED)
        return Reason::locked;
    const bool nobodyAnswers = error.domain == G_DBUS_ERROR && (error.code == G_DBUS_ERROR_SERVICE_UNKNOWN ||
                                                                error.code == G_DBUS_ERROR_NAME_HAS_NO_OWNER);
    return nobodyAnswers ? Reason::missing : Reason::failed;
}

/// Calls a function with a place for its error, and throws that error.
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

/// A dialog of the Secret Service, which asks the person for a password or a decision.
class Prompt {
public:
    Prompt(GDBusConnection* bus, const char* path)
        : bus(bus)
        , path(path)
        , context(g_main_context_new()) {
        g_main_context_push_thread_default(context.get());
        const auto finished = +[](GDBusConnection*, const char*, const char*, const char*, const char*,
                                  GVariant* arguments, gpointer prompt) {
            gboolean dismissed = true;
            g_variant_get_child(arguments, 0, "b", &dismissed);
            static_cast<Prompt*>(prompt)->accepted = !dismissed;
        };
        answer =
            g_dbus_connection_signal_subscribe(bus, secretService, promptInterface, "Completed", path,
                                               nullptr, G_DBUS_SIGNAL_FLAGS_NONE, finished, this, nullptr);
        // If the service ends, there won't be an answer, so treat the dialog as refused.
        const auto vanished = +[](GDBusConnection*, const char*, gpointer prompt) {
            static_cast<Prompt*>(prompt)->accepted = false;
        };
        watch = g_bus_watch_name_on_connection(bus, secretService, G_BUS_NAME_WATCHER_FLAGS_NONE, nullptr,
                                               vanished, this, nullptr);
    }
    ~Prompt() {
        g_bus_unwatch_name(watch);
        g_dbus_connection_signal_unsubscribe(bus, answer);
        g_main_context_pop_thread_default(context.get());
    }
    Prompt(const Prompt&) = delete;

    /// Shows the dialog, and waits for the person.
    bool isAccepted() {
        const Variant begun(checked([this](GError** error) {
            return g_dbus_connection_call_sync(bus, secretService, path, promptInterface, "Prompt",
                                               g_variant_new("(s)", ""), nullptr, G_DBUS_CALL_FLAGS_NONE, -1,
                                               nullptr, error);
        }));
        while (!accepted)
            g_main_context_iteration(context.get(), true);
        return *accepted;
    }

private:
    GDBusConnection* bus;
    const char* path;
    std::unique_ptr<GMainContext, Release<g_main_context_unref>> context;
    guint answer = 0;
    guint watch = 0;
    std::optional<bool> accepted;
};

/// Searches for an item after unlocking the default collection. In a locked collection, an item would seem to
/// be missing.
class Search {
public:
    Search(const QString& service, const QString& account, bool asks = true)
        : asks(asks)
        , attributes(secret_attributes_build(&schema, "service", qUtf8Printable(service), "account",
                                             qUtf8Printable(account), nullptr))
        , connection(connect())
        , collection(findCollection()) {
        if (collection && secret_collection_get_locked(collection.get()))
            unlock(collection.get());
    }

    /// Returns the item, which is only valid as long as this search, or null if there is none.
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
        // By default, GIO ends the program when the connection to the bus closes.
        g_dbus_connection_set_exit_on_close(bus.get(), false);
        // Don't use libsecret's shared object, because it never works again after the service has restarted.
        return checked([](GError** error) {
            return secret_service_open_sync(SECRET_TYPE_SERVICE, nullptr, SECRET_SERVICE_OPEN_SESSION,
                                            nullptr, error);
        });
    }

    /// Asks the person to unlock a collection or an item. Never cancel this, because libsecret may hang.
    void unlock(gpointer object) const {
        if (!asks)
            throw SecretsFailure(Reason::locked);
        GList objects = {.data = object};
        const auto unlocked = checked([&](GError** error) {
            return secret_service_unlock_sync(connection.get(), &objects, nullptr, nullptr, error);
        });
        if (unlocked == 0)
            throw SecretsFailure(Reason::locked);
    }

    /// Doesn't use libsecret's own function, which waits forever if the person refuses to create a KDE
    /// wallet.
    void makeCollection() {
        if (!asks)
            throw SecretsFailure(Reason::refused);
        const auto label = QCoreApplication::translate("Secrets", "Default keyring").toUtf8();
        GVariantBuilder properties;
        g_variant_builder_init(&properties, G_VARIANT_TYPE("a{sv}"));
        g_variant_builder_add(&properties, "{sv}", "org.freedesktop.Secret.Collection.Label",
                              g_variant_new_string(label.constData()));
        const Variant reply(checked([&](GError** error) {
            return g_dbus_proxy_call_sync(G_DBUS_PROXY(connection.get()), "CreateCollection",
                                          g_variant_new("(a{sv}s)", &properties, SECRET_COLLECTION_DEFAULT),
                                          G_DBUS_CALL_FLAGS_NONE, -1, nullptr, error);
        }));
        const char* made = nullptr;
        const char* question = nullptr;
        g_variant_get(reply.get(), "(&o&o)", &made, &question);
        auto* const bus = g_dbus_proxy_get_connection(G_DBUS_PROXY(connection.get()));
        if (!g_str_equal(question, "/") && !Prompt(bus, question).isAccepted())
            throw SecretsFailure(Reason::refused);
        collection.reset(findCollection());
        if (!collection)
            throw SecretsFailure(Reason::failed);
    }

    SecretCollection* findCollection() const {
        return checked([this](GError** error) {
            return secret_collection_for_alias_sync(connection.get(), SECRET_COLLECTION_DEFAULT,
                                                    SECRET_COLLECTION_NONE, nullptr, error);
        });
    }

    const bool asks;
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

void Keyring::write(const QString& service, const QString& account, const QByteArray& data, Writing options) {
    Search search(service, account, options.asks);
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
