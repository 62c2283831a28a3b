#pragma once

#include "LiveRecords.h"

/// A voice session with an agent that may still have to be closed, or whose transcript still has to be
/// uploaded. Each one is stored in its own file, so that this is done even if the program crashes.
struct PendingVoiceCall {
    /// Identifies the session until the service has assigned the `liveID`.
    QUuid attempt;
    std::optional<QString> liveID;
    std::vector<LiveTranscriptChunk> turns;
    bool operator==(const PendingVoiceCall&) const = default;

    /// Whether this can be the id of a session.
    static bool isLiveID(const QString& id);

    // These functions access the disk, so call them in a background thread. They don't throw.
    void save(const QString& folder) const;
    void remove(const QString& folder) const;
    /// Loads the stored sessions. Ignores unreadable files, without deleting them.
    static std::vector<PendingVoiceCall> load(const QString& folder);

private:
    QString file(const QString& folder) const;
};
BOOST_DESCRIBE_STRUCT(PendingVoiceCall, (), (attempt, liveID, turns))
