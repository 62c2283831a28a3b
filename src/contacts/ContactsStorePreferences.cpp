#include "APIRequest.h"
#include "ContactsStore.h"

#include <QScopeGuard>

namespace {

struct State {
    int requestsCount;
};
BOOST_DESCRIBE_STRUCT(State, (), (requestsCount))

} // namespace

Task<> ContactsStore::refreshPreferences() {
    if (savingPreferences)
        co_return;
    const int number = ++settingsRequest;
    try {
        const auto page = co_await session.read<ContactPreferencesPage>(APIRequest(
            "/permissions/accounts/" + pathSegment(session.account.id) + "/settings", HTTPMethod::get));
        if (number != settingsRequest)
            co_return;
        preferences = page.editable(session.account.id);
        preferenceError = false;
    } catch (const std::exception&) {
        if (number == settingsRequest)
            preferenceError = true;
    }
}

Task<> ContactsStore::apply(ContactEdit edit, QString id) {
    const auto& person = selected.value();
    const auto known = preferences.value().find(id);
    if (savingPreferences || preferenceError || !person || person->id != id || tab != Directory::people ||
        known == preferences.value().end() || !edit.changes(known->second) ||
        (edit.level && person->kind != u"person"))
        co_return;
    // Ignore the response of a running load, because it may be older than the change.
    ++settingsRequest;
    savingPreferences = true;
    bool isConfirmed = false;
    {
        const auto finished = qScopeGuard([this] { savingPreferences = false; });
        try {
            const auto confirmed =
                co_await session.read<ContactPreferences>(edit.request(session.account.id, id));
            auto all = preferences.value();
            all.insert_or_assign(id, confirmed);
            preferences = std::move(all);
            preferenceError = false;
            isConfirmed = true;
        } catch (const std::exception&) {
            // Reported below, after the current values have been loaded.
        }
    }
    if (isConfirmed)
        co_return;
    co_await refreshPreferences();
    actionError = tr("Couldn’t confirm the change. Check the current setting before trying again.");
}

Task<> ContactsStore::refreshCount() {
    const int number = ++countRequest;
    try {
        const auto state = co_await session.read<State>(APIRequest("/contacts/state", HTTPMethod::get));
        if (number == countRequest)
            requestCount = state.requestsCount;
    } catch (const std::exception&) {
        // Keep the last count.
    }
}
