// What a phone's app is to the game: its platform. Notes every call as one line, and answers as a platform would.
package com.qeworks;

import java.nio.charset.StandardCharsets;
import java.util.ArrayList;
import java.util.List;

public class JniPelu {
    static native void LoginSuccess(String user, String token, String more, String evenMore);
    static native void LoginFail();
    static native void ReTry();
    static native void Exit();
    static native void OpenUpdateUrl();
    static native void PutPeluUserInfo(int player, String name, String head, int a, int b, int c, String distance, boolean own);
    static native void BuyProductResult(long order, boolean paid);
    static native void SetLocalInfo(boolean agreed, String channel);
    static native void SetLocalShiMingState(boolean verified);
    static native void KeyboardWillShow(int height);
    static native void KeyboardWillHide();

    static final List<String> calls = new ArrayList<>();
    static boolean answers;

    private static void note(String method, Object... values) {
        StringBuilder line = new StringBuilder(method);
        for (Object value : values)
            line.append(" [").append(value instanceof byte[] bytes ? new String(bytes, StandardCharsets.UTF_8) : value).append(']');
        calls.add(line.toString());
    }

    static void OpenMsgBox(byte[] text, int code) { note("OpenMsgBox", text, code); }
    static void OpenPelu(int way) {
        note("OpenPelu", way);
        if (answers) LoginSuccess("用户😀", "令牌", null, null);
    }
    static void OpenPeluCenter() { note("OpenPeluCenter"); }
    static void SetHaveLogin(boolean on) { note("SetHaveLogin", on); }
    static void AgreeZCXY() { note("AgreeZCXY"); }
    static void RefuseZCXY() { note("RefuseZCXY"); }
    static void InitSDK() { note("InitSDK"); }
    static void GetLocalShiMingStatus(byte[] user) {
        note("GetLocalShiMingStatus", user);
        if (answers) SetLocalShiMingState(true);
    }
    static void SaveShiMingStatus(byte[] user) { note("SaveShiMingStatus", user); }
    static void Logout() { note("Logout"); }
    static void GetUserInfo(byte[] text, int number) { note("GetUserInfo", text, number); }
    static void Buy(byte[] product, long order, byte[] extra) { note("Buy", product, order, extra); }
    static void GetLocalInfo() {
        note("GetLocalInfo");
        if (answers) SetLocalInfo(true, "手机");
    }
    static void onQeCreateRole(int player) { note("onQeCreateRole", player); }
    static void onQeEnterServer(int player, int level, int gems) { note("onQeEnterServer", player, level, gems); }
    static void onQeLevelUp(int player, int level, int gems) { note("onQeLevelUp", player, level, gems); }
    static void OpenUrl(byte[] address, int mode) {
        note("OpenUrl", address, mode);
        throw new IllegalStateException("no browser here, and the game goes on");
    }
    static void OptLocalPush(int what, long value, byte[] text) { note("OptLocalPush", what, value, text); }
    static void SetClipboard(byte[] text) { note("SetClipboard", text); }
}
