import QtQuick
import QtQuick.Templates as T
import Vyn

/// A page over the whole window that has to be dealt with first. Escape rejects it, Return presses its main button.
T.Dialog {
    id: sheet

    /// At the lower right, the main one last.
    property alias buttons: row.data
    /// How far they stay from the edge. They end where the fields above them do; below mere text they reach further.
    property real buttonInset: Math.max(20, rightPadding)
    /// Return presses it wherever nothing else takes that key, unless it destroys something.
    property Item mainButton: row.visibleChildren[row.visibleChildren.length - 1] ?? null
    /// Its place in the middle. Between two pixels its texts would be blurred, and what is selected in them.
    readonly property point centred: Qt.point(Math.round(((parent?.width ?? 0) - width) / 2), Math.round(((parent?.height ?? 0) - height) / 2))
    readonly property FocusReturn focusReturn: FocusReturn {
        popup: sheet
    }
    readonly property LeavingCover leavingCover: LeavingCover {
        popup: sheet
    }
    readonly property SpokenTitle spokenTitle: SpokenTitle {
        page: sheet
        title: sheet.title
    }
    /// It fades away: the window's shortcuts work again.
    property bool leaving: false
    readonly property list<Binding> freedom: [
        Binding {
            target: sheet
            property: "modal"
            value: false
            when: sheet.leaving
        },
        Binding {
            target: sheet
            property: "closePolicy"
            value: T.Popup.NoAutoClose
            when: sheet.leaving
        }
    ]
    readonly property Connections keys: Connections {
        target: sheet.contentItem?.parent?.Keys ?? null

        function onReturnPressed(event: KeyEvent) {
            sheet.confirm(event);
        }

        function onEnterPressed(event: KeyEvent) {
            sheet.confirm(event);
        }
    }

    function confirm(event: KeyEvent) {
        event.accepted = mainButton !== null && mainButton.enabled && !mainButton.busy && !mainButton.destructive;
        if (event.accepted)
            mainButton.clicked();
    }

    parent: T.Overlay.overlay
    x: centred.x
    y: centred.y
    width: parent ? Math.min(implicitWidth, parent.width - 32) : implicitWidth
    height: parent ? Math.min(implicitHeight, parent.height - 64) : implicitHeight
    implicitWidth: 400
    implicitHeight: implicitHeaderHeight + topPadding + contentHeight + bottomPadding + implicitFooterHeight
    padding: 24
    topPadding: sheet.title === "" ? 24 : 10
    modal: true
    // A scrim of the overlay would go at once with what makes the sheet modal.
    dim: false
    focus: true
    closePolicy: T.Popup.CloseOnEscape
    onAboutToShow: leaving = false
    onAboutToHide: leaving = true

    header: Item {
        visible: sheet.title !== ""
        implicitHeight: title.height + 24

        DragArea {
            anchors.fill: parent
        }

        Label {
            id: title

            x: 24
            y: 24
            width: parent.width - 48
            style: Label.Title3
            wrapMode: Text.Wrap
            text: sheet.title
        }
    }

    footer: Item {
        implicitHeight: row.children.length > 0 ? row.height + 20 : 0

        Grid {
            id: row

            readonly property real whole: {
                let width = -spacing;
                for (let index = 0; index < visibleChildren.length; ++index)
                    width += visibleChildren[index].width + spacing;
                return width;
            }

            anchors.right: parent.right
            anchors.rightMargin: sheet.buttonInset
            spacing: Theme.space8
            horizontalItemAlignment: Grid.AlignRight
            // In a narrow window they stand below each other.
            columns: whole > parent.width - 2 * sheet.buttonInset ? 1 : Math.max(visibleChildren.length, 1)
        }
    }

    background: Item {
        /// For what lies below: others in the overlay, such as menus, cover little.
        readonly property bool isSheet: true

        // Not by the sheet's own `x`: Qt takes what is clear around the window's content from it.
        Scrim {
            x: -sheet.centred.x
            y: -sheet.centred.y
            width: sheet.parent?.width ?? 0
            height: sheet.parent?.height ?? 0
            color: Theme.scrim
        }

        Surface {
            anchors.fill: parent
            material: Surface.Sheet
        }
    }

    enter: Fade {
        to: 1
        time: Theme.paneTime
        curve: Easing.InOutQuad
    }

    exit: Fade {
        to: 0
        time: Theme.paneTime
        curve: Easing.InOutQuad
    }
}
