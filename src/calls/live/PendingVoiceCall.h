#pragma once

#include "LiveRecords.h"

/// A session with an agent that the service may not know to be over yet, or whose transcript it doesn't have.
/// It lies in a file of its own, so that it is completed however the program ends.
struct PendingVoiceCall {
    /// Names the session while the service has not.
    QUuid attempt;
    std::optional<QString> liveID;
    std::vector<LiveTranscriptChunk> turns;
    bool operator==(const PendingVoiceCall&) const = default;

    /// Whether the service names a session so.
    static bool isLiveID(const QString& id);

    // The disk, so away from the main thread. They never fail.
    void save(const QString& folder) const;
    void remove(const QString& folder) const;
    /// What can't be read stays where it is.
    static std::vector<PendingVoiceCall> load(const QString& folder);

private:
    QString file(const QString& folder) const;
};
BOOST_DESCRIBE_STRUCT(PendingVoiceCall, (), (attempt, liveID, turns))
