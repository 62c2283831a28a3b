import QtQuick
import Vyn

/// A message in the transcript with its sender and status.
Item {
    id: bubble

    required property TranscriptRow row
    required property Conversation conversation
    required property ChatStore store
    required property ChatTheme theme
    /// The list isn't scrolling.
    property bool still: true

    /// See `MessageContent.wanted`.
    signal wanted(string page, var values)
    /// See `MessageContent.mediaWanted`.
    signal mediaWanted(chatMediaItem media)
    /// Emitted when the sender's picture is clicked. `again` is true for the second click of a double click.
    signal senderClicked(bool again)
    signal selectionToggled
    /// Emitted before the row changes its height because the user has expanded or collapsed something.
    signal unfolding

    readonly property string messageId: model.messageId
    /// The open menu or page is about this message.
    property bool marked: false
    /// The item that gets the focus for this row: the checkbox while messages are being selected, otherwise
    /// the row itself.
    readonly property Item stop: choice.item?.mark ?? bubble
    /// The content of the message without the space around it.
    readonly property Item column: content
    readonly property Item sender: avatar
    readonly property int gap: row.showsTime || row.startsUnread ? 0 : row.grouped && !model.call ? Theme.space4 : Theme.space12
    readonly property bool hasAvatar: theme.avatars && !(model.own && model.direct)
    readonly property int side: hasAvatar ? 38 : 0
    /// The space for the checkbox while messages are being selected.
    readonly property int indent: row.selecting ? Theme.space32 : 0

    implicitHeight: content.y + content.implicitHeight
    activeFocusOnTab: !row.selecting
    // The checkbox is created shortly after the selection has started.
    onStopChanged: {
        if (activeFocus)
            stop.forceActiveFocus(Qt.TabFocusReason);
    }
    Accessible.role: Accessible.ListItem
    Accessible.name: model.summary
    Accessible.description: model.preface
    Accessible.focusable: activeFocusOnTab

    MessageBubbleModel {
        id: model

        row: bubble.row
        conversation: bubble.conversation
        store: bubble.store
        still: bubble.still
    }

    Rectangle {
        id: plate

        // Ends just before the middle of the gap to the next message, so that the highlights of neighbouring
        // messages never touch. Messages with a time above them have a larger gap.
        anchors.fill: parent
        anchors.topMargin: model.line ? 2 : bubble.gap === 0 ? -5 : bubble.gap / 2 + 1
        anchors.bottomMargin: model.line ? 2 : bubble.row.continued ? -1 : -5
        radius: Theme.codeRadius
        visible: marked || bubble.activeFocus
        color: marked ? Theme.highlight : "transparent"
        border.width: bubble.activeFocus ? 2 : 0
        border.color: Theme.accent

        readonly property bool marked: bubble.row.highlighted || bubble.row.selected || bubble.marked
    }

    SenderAvatar {
        id: avatar

        x: model.own ? parent.width - width : bubble.indent
        y: bubble.gap + model.avatarTop
        size: 30
        visible: bubble.hasAvatar && !bubble.row.grouped && !model.line
        name: model.avatarName
        url: model.avatarUrl
        enabled: model.hasProfile
        onClicked: again => bubble.senderClicked(again)
    }

    MessageContent {
        id: content

        x: model.line ? 0 : model.own ? parent.width - bubble.side - width : bubble.indent + bubble.side
        y: model.line ? 0 : bubble.gap
        width: widest
        alignment: model.line ? 0.5 : own ? 1 : 0
        theme: bubble.theme
        conversation: bubble.conversation
        messageId: bubble.messageId
        own: model.own
        highlighted: plate.marked
        widest: model.line ? parent.width : model.widest
        selectable: model.selectable
        nearView: bubble.row.nearView
        returnedPhoto: bubble.row.returnedPhoto
        entries: model.elements
        onWanted: (page, values) => bubble.wanted(page, values)
        onMediaWanted: media => bubble.mediaWanted(media)
        onUnfolding: bubble.unfolding()
    }

    Loader {
        id: choice

        anchors.fill: plate
        active: bubble.row.selecting
        // An empty but visible loader would be found before the picture when looking for the item under the
        // mouse.
        visible: active
        sourceComponent: SelectionMark {
            row: bubble.row
            summary: model.summary
            onToggled: bubble.selectionToggled()
        }
    }
}
