import QtQuick
import Vyn

/// A search field above a list of people or chats to select from. Its children are placed between the two,
/// usually a `PeopleChips`. The picker doesn't change the search or the selection itself, but emits signals.
FocusScope {
    id: picker

    /// Rows of `PersonChoice`, or of records derived from it.
    required property RowModelBase people
    property string search
    /// The name for screen readers, such as "Search contacts".
    property alias scope: field.scope
    /// One of `PeopleList.Mark`.
    property alias mark: list.mark
    property alias delegate: list.delegate
    /// Shown below the last row, for example a button that loads more.
    property alias footer: list.footer
    property bool loading: false
    /// Shown if there are no rows.
    property string emptyText
    default property alias between: column.data

    /// A person was selected since the search was typed, so the next letter starts a new search.
    property bool done: false
    /// Return was pressed before there were any results.
    property bool waits: false
    readonly property bool found: (people?.count ?? 0) > 0

    signal searched(string text)
    signal toggled(string key)
    /// Emitted when Return was pressed in the search field, to select the first result.
    signal entered

    onFoundChanged: choose()
    onSearched: {
        done = false;
        waits = false;
        // Otherwise, Down would go to the row that was selected last, and not to the first result.
        list.current = -1;
    }
    onToggled: {
        done = true;
        waits = false;
        if (field.activeFocus)
            field.selectAll();
    }
    onEntered: {
        done = true;
        waits = false;
        field.selectAll();
    }

    function enter(event: KeyEvent) {
        event.accepted = search !== "" && !done;
        waits = event.accepted;
        // The rows may still belong to the previous letter.
        if (loading)
            Qt.callLater(choose);
        else
            choose();
    }

    function choose() {
        if (waits && found)
            entered();
    }

    implicitWidth: 384
    implicitHeight: 400

    SearchField {
        id: field

        width: parent.width
        focus: true
        results: list.rows
        value: picker.search
        onEdited: value => picker.searched(value)
        Keys.onDownPressed: list.forceActiveFocus(Qt.TabFocusReason)
        Keys.onReturnPressed: event => picker.enter(event)
        Keys.onEnterPressed: event => picker.enter(event)
    }

    Column {
        id: column

        anchors.top: field.bottom
        anchors.topMargin: height > 0 ? Theme.space12 : 0
        width: parent.width
        spacing: Theme.space12
    }

    PeopleList {
        id: list

        /// The previous position of the list, or NaN until the person has selected something in it.
        property real place: NaN
        /// The current row was selected by keyboard.
        property bool pressed: false

        // The background of the rows is a little wider than their content.
        anchors.top: column.bottom
        anchors.topMargin: Theme.space12
        anchors.bottom: parent.bottom
        x: -Theme.space10
        width: parent.width + 2 * Theme.space10
        model: picker.people
        onToggled: key => {
            place = y;
            pressed = activeFocus;
            picker.toggled(key);
        }
        onMoved: pressed = false
        onExited: field.forceActiveFocus()
        Accessible.name: picker.scope
        // Keep the rows under the mouse in place when chips appear above them, if the list can be scrolled.
        onYChanged: {
            if (isNaN(place))
                return;
            const end = Math.max(rows.originY + rows.contentHeight - height, rows.originY);
            rows.contentY = Math.max(rows.originY, Math.min(rows.contentY + y - place, end));
            place = y;
        }
        // Typing in the list continues the search.
        Keys.onPressed: event => {
            event.accepted = event.text > " " && !(event.modifiers & (Qt.ControlModifier | Qt.AltModifier | Qt.MetaModifier));
            if (!event.accepted)
                return;
            field.forceActiveFocus();
            if (picker.done)
                field.selectAll();
            else
                field.cursorPosition = field.length;
            if (!UserInput.compose())
                picker.searched((picker.done ? "" : picker.search) + event.text);
        }

        delegate: PersonRow {}

        // This doesn't work in `PeopleList`, whose own `section` property would hide that of the heading when
        // Qt reuses the heading.
        rows.section.property: "section"
        rows.section.delegate: Label {
            required property string section

            width: list.width
            height: section === "" ? 0 : implicitHeight
            visible: section !== ""
            leftPadding: Theme.space10
            topPadding: Theme.space8
            bottomPadding: Theme.space4
            style: list.mark === PeopleList.Ring ? Label.Footnote : Label.Caption
            font.weight: list.mark === PeopleList.Ring ? Font.Medium : Font.DemiBold
            color: Theme.secondary
            text: section
            Accessible.role: Accessible.Heading
        }

        // When the search ends, the selected row may disappear from the list. Leave the list then, because
        // the next key would select another person.
        Connections {
            target: picker.people

            function onRowsAboutToBeRemoved(parent: var, first: int, last: int) {
                if (list.pressed && list.activeFocus && first <= list.current && list.current <= last)
                    field.forceActiveFocus(Qt.OtherFocusReason);
            }
        }
    }

    Spinner {
        anchors.centerIn: list
        visible: list.count === 0 && picker.loading
    }

    Label {
        anchors.centerIn: list
        visible: list.count === 0 && !picker.loading
        color: Theme.secondary
        text: picker.emptyText
    }
}
