import QtQuick
import Vyn

/// A field for a secret: nobody can read it, and input methods shall not learn it.
TextField {
    echoMode: TextInput.Password
    passwordCharacter: "•"
    inputMethodHints: Qt.ImhSensitiveData | Qt.ImhNoAutoUppercase | Qt.ImhNoPredictiveText
}
