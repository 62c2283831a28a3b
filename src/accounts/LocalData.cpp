#include "LocalData.h"

#include "Failure.h"
#include "KeyValueStore.h"
#include "Translated.h"

#include <vector>

namespace {

struct LocalPart {
    LocalData::Removal remove;
    const char* problem;
    LocalData::Kind kind;
};

std::vector<LocalPart>& localParts() {
    static std::vector<LocalPart> parts;
    return parts;
}

/// Small values have the account's id in their key. Drafts are kept until the account signs in again.
const LocalData ownValues([](const QString& account) {
    for (const auto& key : KeyValueStore::standard().keys())
        if (key.split('.').contains(account) && !key.startsWith("draft."))
            KeyValueStore::standard().remove(key);
});

} // namespace

LocalData::LocalData(Removal removal, const char* problem, Kind kind) {
    localParts().push_back({std::move(removal), problem, kind});
}

std::optional<QString> LocalData::remove(const QString& account, std::optional<Kind> kind) {
    std::optional<QString> problem;
    for (const auto& part : localParts()) {
        if (part.kind != kind.value_or(part.kind))
            continue;
        try {
            part.remove(account);
        } catch (const Failure&) {
            if (!problem)
                problem = translated(part.problem);
        }
    }
    return problem;
}
