import QtQuick
import Vyn

/// Why something did not work, or may not be so; empty for nothing.
OutcomeText {
    color: Theme.red
}
