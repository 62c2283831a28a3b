import QtQuick
import Vyn

/// A search field above a list of people or chats to choose from. What is put in stands between the two: the chips
/// of those who are chosen, as a rule. It only shows the rows and tells what the person does.
FocusScope {
    id: picker

    /// Of `PersonChoice`, or of records derived from it.
    required property RowModelBase people
    property string search
    /// What is searched, for a screen reader.
    property alias scope: field.scope
    /// One of `PeopleList.Mark`.
    property alias mark: list.mark
    property alias delegate: list.delegate
    /// Below the last row, such as a button that loads more.
    property alias footer: list.footer
    property bool loading: false
    /// Stands in the place of the rows where there are none.
    property string emptyText
    default property alias between: column.data

    /// Somebody was chosen since the search was written: what is typed next looks for somebody else.
    property bool done: false
    /// Return was pressed before anybody was found.
    property bool waits: false
    readonly property bool found: (people?.count ?? 0) > 0

    signal searched(string text)
    signal toggled(string key)
    /// Return was pressed on what is searched: the first who is found is meant.
    signal entered

    onFoundChanged: choose()
    onSearched: {
        done = false;
        waits = false;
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
        // The rows follow the last letter a moment later.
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
        results: list
        value: picker.search
        onEdited: value => picker.searched(value)
        Keys.onDownPressed: list.forceActiveFocus()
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

        /// Where it began before; nowhere until the person chooses in it.
        property real place: NaN
        /// Who was chosen there with the last key.
        property string last
        readonly property string reached: (currentItem as PersonRow)?.key ?? ""

        // The rows' plates reach a little beyond what they hold.
        anchors.top: column.bottom
        anchors.topMargin: Theme.space12
        anchors.bottom: parent.bottom
        x: -Theme.space10
        width: parent.width + 2 * Theme.space10
        model: picker.people
        onToggled: key => {
            place = y;
            last = activeFocus ? key : "";
            picker.toggled(key);
        }
        // With the end of the search they may leave the list. The next key would choose somebody else.
        onReachedChanged: {
            if (picker.activeFocus && last !== "" && reached !== last)
                field.forceActiveFocus(Qt.OtherFocusReason);
        }
        Accessible.name: picker.scope
        // The row under the mouse stays there when chips appear above it, as far as the list can be scrolled.
        onYChanged: {
            if (isNaN(place))
                return;
            const end = Math.max(originY + contentHeight - height, originY);
            contentY = Math.max(originY, Math.min(contentY + y - place, end));
            place = y;
        }
        onStepping: last = ""
        Keys.onDownPressed: event => {
            last = "";
            event.accepted = false;
        }
        Keys.onUpPressed: event => {
            last = "";
            event.accepted = currentIndex <= 0;
            if (event.accepted)
                field.forceActiveFocus();
        }
        // Letters are for the search.
        Keys.onPressed: event => {
            event.accepted = event.text > " " && !(event.modifiers & (Qt.ControlModifier | Qt.AltModifier | Qt.MetaModifier));
            if (!event.accepted)
                return;
            field.forceActiveFocus();
            if (picker.done)
                field.selectAll();
            else
                field.cursorPosition = field.length;
            if (!Hands.compose())
                picker.searched((picker.done ? "" : picker.search) + event.text);
        }

        delegate: PersonRow {}

        // Not in `PeopleList`: its own property of that name would hide the heading's when Qt uses a heading again.
        section.property: "section"
        section.delegate: Label {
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
