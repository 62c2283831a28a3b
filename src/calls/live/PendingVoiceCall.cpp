#include "PendingVoiceCall.h"

#include "Files.h"
#include "IdText.h"
#include "Log.h"

#include <QDir>

namespace {

std::optional<PendingVoiceCall> read(const QString& file) {
    try {
        const auto content = Files::read(file);
        return content ? std::optional(decodeJson<PendingVoiceCall>(*content)) : std::nullopt;
    } catch (const Failure&) {
        return std::nullopt;
    }
}

} // namespace

bool PendingVoiceCall::isLiveID(const QString& id) {
    return isPlainID(id) && id.size() <= 220;
}

QString PendingVoiceCall::file(const QString& folder) const {
    return folder + '/' + attempt.toString(QUuid::WithoutBraces).toUpper();
}

void PendingVoiceCall::save(const QString& folder) const {
    try {
        Files::makeFolder(folder);
        Files::write(file(folder), encodeJson(*this));
    } catch (const FileFailure&) {
        Log("VynVoice").error("Couldn’t save the pending voice call");
    }
}

void PendingVoiceCall::remove(const QString& folder) const {
    try {
        Files::remove(file(folder));
        // `load` also accepts a file name in lower case.
        Files::remove(folder + '/' + attempt.toString(QUuid::WithoutBraces));
    } catch (const FileFailure&) {
        // If the call is completed again after the next start, that does no harm.
    }
}

std::vector<PendingVoiceCall> PendingVoiceCall::load(const QString& folder) {
    std::vector<PendingVoiceCall> calls;
    for (const auto& name : QDir(folder).entryList(QDir::Files)) {
        const auto call = isID(name) ? read(folder + '/' + name) : std::nullopt;
        if (call && call->attempt == QUuid(name) && (!call->liveID || isLiveID(*call->liveID)))
            calls.push_back(*call);
    }
    return calls;
}
