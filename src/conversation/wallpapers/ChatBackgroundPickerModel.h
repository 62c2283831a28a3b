#pragma once

#include "ChatBackgroundFile.h"
#include "ChatStore.h"
#include "FileChooser.h"

class ChatBackground;

/// Selects the wallpaper of one chat, or of all those without one of their own.
class ChatBackgroundPickerModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

    // Both are set only once.
    OBSERVED(ChatStore*, store)
    /// Null for all chats.
    OBSERVED(Conversation*, conversation)

    /// The names of the colours, in their order.
    Q_PROPERTY(QStringList tints READ tints CONSTANT)
    /// The index of the selected colour; -1 for no wallpaper, and -2 for a photo.
    DERIVED(int, chosen)
    /// The chat can have a wallpaper.
    DERIVED(bool, available)
    /// A photo is being read.
    DERIVED(bool, busy)
    /// The last choice couldn't be saved.
    DERIVED(bool, failed)

public:
    ChatBackgroundPickerModel();

    static QStringList tints();
    /// -1 removes the wallpaper.
    Q_INVOKABLE void chooseTint(int tint);
    Q_INVOKABLE void choosePhoto();
    Q_INVOKABLE void chooseFile();
    /// Deletes the chats' own wallpapers, so that all of them show that of the account.
    Q_INVOKABLE void applyToAllChats();

private:
    std::optional<ChatBackgroundFile> target() const;
    ChatBackground& selection() const;
    void save(const ChatWallpaper& wallpaper);
    Task<> choose(FileChoice choice);
    Task<> importPhoto(QString file);

    RunningTask choosing;
    TaskScope scope;
};
