// Loads the phone's library into a real machine, tries every call in both directions, and plays into the game.
package com.qeworks;

import java.io.File;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Arrays;
import java.util.List;

public class BridgeTest {
    /// Whatever Java says from now on comes back as calls, in the next `frame`.
    static native void echo();
    static native void frame();
    /// Everything else that the game may call.
    static native void callTheRest();
    static native int play(String[] words);

    private static void expect(String what, String... lines) {
        List<String> wanted = Arrays.asList(lines);
        if (!JniPelu.calls.equals(wanted))
            throw new AssertionError(what + "\n  wanted " + wanted + "\n  but it was " + JniPelu.calls);
        JniPelu.calls.clear();
        System.out.println("ok: " + what);
    }

    public static void main(String[] words) throws Exception {
        System.load(words[0]);
        System.load(words[1]);

        echo();
        JniPelu.LoginSuccess("张三丰", "令牌\u0000😀é", null, "");
        JniPelu.LoginSuccess("\uD83D", null, "", "");
        JniPelu.PutPeluUserInfo(1001, "玩家", null, 1, -2, 3, "-1", true);
        JniPelu.BuyProductResult(9_007_199_254_740_993L, true);
        JniPelu.BuyProductResult(Long.MIN_VALUE, false);
        JniPelu.SetLocalInfo(true, "渠道");
        JniPelu.SetLocalInfo(false, null);
        JniPelu.SetLocalShiMingState(true);
        JniPelu.LoginFail();
        JniPelu.ReTry();
        JniPelu.Exit();
        JniPelu.OpenUpdateUrl();
        JniPelu.KeyboardWillShow(540);
        JniPelu.KeyboardWillHide();
        expect("nothing runs inside the call");
        frame();
        expect("what Java says arrives as it was, in order",
               "OpenMsgBox [张三丰,令牌\u0000😀é,,] [4]", "OpenMsgBox [\uFFFD,,,] [4]",
               "OpenUrl [1001,玩家,,1,-2,3,-1,1] [0]",
               "Buy [paid] [9007199254740993] []", "Buy [not paid] [-9223372036854775808] []",
               "SetHaveLogin [true]", "SetClipboard [渠道]", "SetHaveLogin [false]", "SetClipboard []",
               "SaveShiMingStatus [1]", "OpenPeluCenter", "AgreeZCXY", "RefuseZCXY", "InitSDK",
               "OpenPelu [540]", "Logout");

        callTheRest();
        expect("what the game asks for reaches the method of that name",
               "OpenPelu [1]", "GetLocalShiMingStatus [用户]", "Logout", "GetUserInfo [] [0]", "GetLocalInfo",
               "onQeCreateRole [1001]", "onQeEnterServer [1001] [5] [100]", "onQeLevelUp [1001] [6] [-1]",
               "OptLocalPush [1] [4611686018427387904] [火车到站了]");

        Path folder = Files.createTempDirectory("pelu");
        JniPelu.answers = true;
        Process server = new ProcessBuilder(words[2], "--assets", words[3], "--skip-guide", "--ask-real-name",
            "--gate-port", "0", "--login-port", "0", "--game-port", "0").start();
        Runtime.getRuntime().addShutdownHook(new Thread(() -> {
            server.destroy();
            delete(folder.toFile());
        }));
        String gate = server.inputReader().readLine();
        // Twice in one process, as on a phone, and the second game hears nothing that was meant for the first.
        for (String time : List.of("first", "second")) {
            Thread game = game(gate, folder, "until lan1.png 60000\ntap lan1.png\nuntil 北京 60000\nquit\n");
            game.join();
            JniPelu.calls.removeIf(call -> call.startsWith("onQe"));
            expect("a phone's player comes into the game for the " + time + " time",
                   "GetLocalInfo", "OpenPelu [1]", "GetLocalShiMingStatus [用户😀]", "SetHaveLogin [true]",
                   "GetUserInfo [] [0]");
            JniPelu.Exit();
        }

        game(gate, folder, "wait 100000\n");
        Thread.sleep(2000);
        System.exit(0);  // in the middle of a frame; a crash would be this program's result
    }

    private static void delete(File file) {
        if (file.isDirectory()) for (File inside : file.listFiles()) delete(inside);
        file.delete();
    }

    /// On a thread that isn't the app's.
    private static Thread game(String gate, Path folder, String commands) throws Exception {
        Path script = folder.resolve("script");
        Files.writeString(script, commands);
        Thread game = new Thread(null, () -> {
            int result = play(new String[] {"railway", "--offscreen", "--silent", "--gate", gate,
                                            "--data", folder.toString(), "--script", script.toString()});
            if (result == 0) return;
            System.err.println("The script ended with " + result);
            System.exit(1);
        }, "game", 8 << 20);
        game.start();
        return game;
    }
}
