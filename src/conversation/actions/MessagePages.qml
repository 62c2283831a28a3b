import QtQuick
import Vyn

/// The menus of a chat's messages, and all that they lead to: small pages beside a message, questions, sheets. It lies
/// over the list, and has one component for each page that an entry of `MessageMenu` names.
Item {
    id: pages

    required property ChatStore store
    required property Conversation room
    required property MessageList list
    /// The row of the message that all this is about.
    property MessageBubble bubble: null
    /// How many lie over the chat.
    property int sheets: 0
    /// The pages themselves.
    property QtObject kinds: null

    /// The answers to a message shall stand beside the chat.
    signal repliesWanted(string message)
    /// The agent shall be asked about these messages.
    signal askWanted(var messages)
    /// Somebody shall choose where these messages go.
    signal forwardWanted(var messages)
    /// Several messages shall be chosen, this one first.
    signal selectionWanted(string message)

    function take(row: MessageBubble, attachment: int) {
        bubble = row;
        about.attachment = attachment;
        about.messageId = row.messageId;
    }

    function open(page: string) {
        if (page === "replies")
            repliesWanted(about.messageId);
        else if (page === "ask")
            askWanted([about.messageId]);
        else if (page === "forward")
            forwardWanted([about.messageId]);
        else if (page === "select")
            selectionWanted(about.messageId);
        else
            make(page).begin();
    }

    /// Their file is read when one is first wanted.
    function make(page: string): QtObject {
        if (!kinds)
            kinds = Qt.createComponent("MessagePageKinds.qml").createObject(pages, { pages: pages, about: about, profileLink: profileLink });
        return kinds.views[page].createObject(pages);
    }

    /// What the eye takes for the message: pages point there.
    function mainPart(): Item {
        let main = bubble.column;
        let height = 0;
        for (let index = 0; index < bubble.column.children.length; ++index) {
            const part = bubble.column.children[index];
            if (part.visible && part.height > height) {
                main = part;
                height = part.height;
            }
        }
        return main;
    }

    /// A page for that message.
    function show(page: string, row: MessageBubble) {
        take(row, -1);
        open(page);
    }

    /// A link in that message. Somebody's profile is shown here, other places in the browser.
    function openLink(link: url, row: MessageBubble) {
        if (!profileLink.follow(link)) {
            room.openLink(link);
            return;
        }
        take(row, -1);
        make("linked").openAt(mainPart());
    }

    /// A click on who wrote a message shows them, unless another click follows at once: that one nudges them.
    function senderClicked(row: MessageBubble, again: bool) {
        take(row, -1);
        if (!again) {
            firstClick.restart();
        } else if (firstClick.running) {
            firstClick.stop();
            about.tickle();
        }
    }

    /// With the keyboard on a message, its menu opens as that of other things does, and the arrows lead to the next one.
    function pressed(event: var) {
        const focused = Window.activeFocusItem;
        let row = focused;
        while (row && !(row as MessageBubble))
            row = row.parent;
        if (!row)
            return;
        const onRow = row === focused;
        const opens = event.key === Qt.Key_Menu || (event.key === Qt.Key_F10 && event.modifiers & Qt.ShiftModifier);
        event.accepted = true;
        if (opens || (onRow && [Qt.Key_Return, Qt.Key_Enter, Qt.Key_Space].includes(event.key)))
            openMenu(row, onRow ? null : focused);
        else
            event.accepted = onRow && !event.modifiers && [Qt.Key_Up, Qt.Key_Down].includes(event.key) && go(row, event.key === Qt.Key_Down);
    }

    /// Under a control of the row, or under the whole message. It is about what lies there, as with the mouse.
    function openMenu(row: MessageBubble, control: Item) {
        take(row, -1);
        const part = control ?? mainPart();
        mouse.look(list, part.mapToItem(list, part.width / 2, part.height / 2));
        about.attachment = mouse.attachment;
        menuThere()?.openUnder(part);
    }

    /// Of who wrote the message, or of the message. Null where there is nothing to do with it.
    function menuThere(): Menu {
        const made = make(mouse.sender && about.canTickle() ? "senderMenu" : "messageMenu");
        if (made.count > 0)
            return made;
        made.destroy();
        return null;
    }

    /// False at the last message.
    function go(from: MessageBubble, down: bool): bool {
        let next = from.nextItemInFocusChain(down);
        for (let passed = 0; passed < 100 && next !== from; ++passed) {
            if (next as MessageBubble) {
                // Past the end it begins again.
                if (down === next.y > from.y)
                    next.forceActiveFocus(Qt.TabFocusReason);
                return down === next.y > from.y;
            }
            next = next.nextItemInFocusChain(down);
        }
        return false;
    }

    MessageMenu {
        id: about

        room: pages.room
        onPageWanted: page => pages.open(page)
        onTickled: pages.open("nudged")
    }

    Timer {
        id: firstClick

        interval: Qt.styleHints.mouseDoubleClickInterval
        onTriggered: pages.open("profile")
    }

    LinkedProfileModel {
        id: profileLink

        store: pages.store
    }

    MessageUnderMouse {
        id: mouse
    }

    MouseArea {
        id: area

        anchors.fill: parent
        acceptedButtons: Qt.RightButton
        onClicked: event => {
            mouse.look(pages.list, mapToItem(pages.list, event.x, event.y));
            const row = mouse.bubble as MessageBubble;
            if (!row)
                return;
            pages.take(row, mouse.attachment);
            pages.menuThere()?.popup(area, event.x, event.y);
        }
    }
}
