import QtQuick
import Vyn

/// The title above a chat's messages. A click opens the chat info.
Clickable {
    id: title

    required property ChatStore store
    required property Conversation conversation
    /// The width of the chat.
    required property real paneWidth
    readonly property string chatName: model.name
    /// The space that is needed beside the texts.
    readonly property real around: name.x + (muted.visible ? muted.width + 7 : 0) + 12

    /// Emitted after the profile card of the title has opened a chat.
    signal messaged

    implicitWidth: Math.min(Math.ceil(Math.max(name.implicitWidth, members.implicitWidth)) + around, Math.max(paneWidth - 244, 140), 420)
    implicitHeight: 36
    opacity: down ? Theme.pressedOpacity : 1
    text: model.name
    Tooltip.text: qsTr("%1 — Chat info").arg(model.name)
    Accessible.description: (members.text === "" ? "" : members.text + ", ") + qsTr("Opens chat info")

    Shortcut {
        sequence: "Ctrl+I"
        onActivated: title.clicked()
    }

    ChatTitleModel {
        id: model

        conversation: title.conversation
    }

    background: Surface {
        material: Surface.Glass

        FocusRing {
            around: parent.height / 2
            visible: title.visualFocus
        }
    }

    ConversationAvatar {
        x: 6
        anchors.verticalCenter: parent.verticalCenter
        size: 26
        store: title.store
        chat: model.chat

        ProfileButton {
            anchors.fill: parent
            store: title.store
            subject: model.subject
            onMessaged: title.messaged()
        }
    }

    Label {
        id: name

        x: 39
        y: members.visible ? 4 : (parent.height - height) / 2
        width: title.width - title.around
        style: Label.Callout
        font.weight: Font.DemiBold
        elide: Text.ElideRight
        text: model.name
        Accessible.ignored: true
    }

    Label {
        id: members

        x: name.x
        y: 20
        width: name.width
        visible: text !== ""
        style: Label.Micro
        color: Theme.secondary
        elide: Text.ElideRight
        text: model.members
        Accessible.ignored: true
    }

    Icon {
        id: muted

        anchors.right: parent.right
        anchors.rightMargin: 12
        anchors.verticalCenter: parent.verticalCenter
        visible: model.muted
        size: 12
        name: "bell.slash.fill"
        color: Theme.secondary
        Accessible.role: Accessible.Graphic
        Accessible.name: qsTr("Muted")
    }
}
