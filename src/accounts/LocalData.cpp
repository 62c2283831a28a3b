#include "LocalData.h"

#include "Failure.h"
#include "Translated.h"

#include <vector>

namespace {

struct LocalPart {
    LocalData::Removal remove;
    const char* problem;
};

std::vector<LocalPart>& localParts() {
    static std::vector<LocalPart> parts;
    return parts;
}

} // namespace

LocalData::LocalData(Removal removal, const char* problem) {
    localParts().push_back({std::move(removal), problem});
}

std::optional<QString> LocalData::remove(const QString& account) {
    std::optional<QString> problem;
    for (const auto& part : localParts()) {
        try {
            part.remove(account);
        } catch (const Failure&) {
            if (!problem)
                problem = translated(part.problem);
        }
    }
    return problem;
}
