#pragma once

#include "ChatBackgroundFile.h"
#include "ChatStore.h"
#include "FileChooser.h"

class ChatBackground;

/// Chooses what lies behind one chat, or behind all those without something of their own.
class ChatBackgroundPickerModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

    // They stay as they are.
    OBSERVED(ChatStore*, store)
    /// Null stands for all chats.
    OBSERVED(Conversation*, room)

    /// The names of the colours, in their order.
    Q_PROPERTY(QStringList tints READ tints CONSTANT)
    /// The place of the chosen colour among them, -1 for none at all, -2 for a photo.
    DERIVED(int, chosen)
    /// The chat can have a background.
    DERIVED(bool, available)
    /// A photo is being read.
    DERIVED(bool, busy)
    /// The last choice could not be kept.
    DERIVED(bool, failed)

public:
    ChatBackgroundPickerModel();

    static QStringList tints();
    /// -1 for none.
    Q_INVOKABLE void chooseTint(int tint);
    Q_INVOKABLE void choosePhoto();
    Q_INVOKABLE void chooseFile();
    /// No chat keeps a background of its own.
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
