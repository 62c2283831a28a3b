#pragma once

#include "ChatBackgroundFile.h"
#include "Observed.h"
#include "Task.h"

/// The wallpaper of a chat, or that of the account, as it was last read or selected.
class ChatBackground {
public:
    /// The file that contains `choice`, or nothing while it is being read.
    QProperty<std::optional<ChatBackgroundFile>> loaded;
    QProperty<ChatWallpaper> choice;

    /// Reads the file, and then shows its wallpaper.
    void load(const std::optional<ChatBackgroundFile>& file);
    /// First writes the file. If that fails, throws and changes nothing.
    void save(const ChatWallpaper& wallpaper, const ChatBackgroundFile& file);
    /// Shows no wallpaper, because the file is known to contain none.
    void reset(const std::optional<ChatBackgroundFile>& file);

private:
    RunningTask loading;
    TaskScope scope;
};
