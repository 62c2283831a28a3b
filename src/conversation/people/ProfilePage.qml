import QtQuick
import Vyn

/// Shows the profile of the message's sender.
ProfilePopover {
    required property MessagePages pages
    readonly property MessageSender sender: MessageSender {
        conversation: pages.conversation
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

    subject: sender.subject
}
