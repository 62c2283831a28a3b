import QtQuick
import QtQuick.Templates as T
import Vyn

/// A modal dialog in the centre of the window. Escape rejects it, and Return presses its main button.
T.Dialog {
    id: sheet

    /// The buttons at the lower right, with the main one at the end.
    property alias buttons: row.data
    /// The distance between the buttons and the edge. By default, they are aligned with the fields above
    /// them. Below a plain text, it can be smaller.
    property real buttonInset: Math.max(20, rightPadding)
    /// The button that Return presses if nothing else handles the key, unless it is destructive.
    property Item mainButton: row.visibleChildren[row.visibleChildren.length - 1] ?? null
    /// The position in the centre, in whole pixels, because texts would be blurred otherwise.
    readonly property point centred: Qt.point(Math.round(((parent?.width ?? 0) - width) / 2), Math.round(((parent?.height ?? 0) - height) / 2))
    readonly property FocusReturn focusReturn: FocusReturn {
        popup: sheet
    }
    readonly property ClosingPopupGuard closingPopupGuard: ClosingPopupGuard {
        popup: sheet
    }
    readonly property SpokenTitle spokenTitle: SpokenTitle {
        page: sheet
        title: sheet.title
    }
    /// The sheet is fading out, and the window's shortcuts work again.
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
    // Don't use Qt's own scrim, which would disappear immediately when the sheet stops being modal.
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
            // In a narrow window, the buttons are placed below each other.
            columns: whole > parent.width - 2 * sheet.buttonInset ? 1 : Math.max(visibleChildren.length, 1)
        }
    }

    background: Item {
        /// Lets the views below recognise a sheet. Other popups, such as menus, cover little.
        readonly property bool isSheet: true

        // Don't use the sheet's `x` and `y`, because Qt subtracts the window's transparent margin from them.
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
