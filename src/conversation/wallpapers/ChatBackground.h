#pragma once

#include "ChatBackgroundFile.h"
#include "Observed.h"
#include "Task.h"

/// The wallpaper of a chat, or that of the account, as it was read or chosen last.
class ChatBackground {
public:
    /// Whose content `choice` is; none while it is being read.
    QProperty<std::optional<ChatBackgroundFile>> loaded;
    QProperty<ChatWallpaper> choice;

    /// Shows what the file holds, once it has been read.
    void load(const std::optional<ChatBackgroundFile>& file);
    /// Writes the file first. Throws when that fails, and nothing changes.
    void save(const ChatWallpaper& wallpaper, const ChatBackgroundFile& file);
    /// The file is known to hold nothing.
    void reset(const std::optional<ChatBackgroundFile>& file);

private:
    RunningTask loading;
    TaskScope scope;
};
