#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "LibraryList.h"

/// Sends a copy of a library file into a chat.
class ForwardFileModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // These are set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(LibraryList*, files)
    OBSERVED(QString, file)
    DERIVED(QString, name)
    ASYNC_ACTION(sending)

public:
    Q_INVOKABLE void send(const QString& chat);

Q_SIGNALS:
    void sent();

protected:
    void begin() override;

private:
    Task<> sendCopy(QString chat);

    /// A copy, because the file may disappear from the list. A reload only returns the first page.
    std::optional<LibraryFile> found;
    TaskScope scope;
};
