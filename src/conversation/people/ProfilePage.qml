import QtQuick
import Vyn

/// Who wrote the message.
ProfilePopover {
    required property MessagePages pages
    readonly property MessageSender sender: MessageSender {
        room: pages.room
        messageId: pages.messageId
    }

    function begin() {
        const picture = pages.row.sender;
        if (subject.name === "")
            destroy();
        else if (picture.visible)
            openBeside(picture);
        else
            openAt(pages.mainPart());
    }

    store: pages.store
    subject: sender.subject
    onClosed: destroy()
}
