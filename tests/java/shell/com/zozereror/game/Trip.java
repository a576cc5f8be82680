package com.zozereror.game;

import org.plugin.protocols.PluginWrapper;

/** The library that players get, in real time: Trip LIBRARY RESOURCES DATA SCREEN. Pictures go into the data. */
public class Trip {
    private static final int PATIENCE = 120;  // Seconds.
    private static volatile String picture;  // To be saved.
    private static volatile boolean isOver = false;

    public static void main(String[] words) throws Exception {
        System.load(words[0]);
        System.load(words[3]);
        GameView.setFolders(words[1], words[2]);
        GameView.keyboardHeight = 400;
        Thread player = new Thread(() -> {
            try {
                play(words[2] + "/");
                isOver = true;
            } catch (Throwable e) {
                e.printStackTrace();
                save(words[2] + "/failed.png");
                Runtime.getRuntime().halt(1);
            }
        });
        player.setDaemon(true);
        player.start();
        for (boolean hasLeft = false;; hasLeft = true) {
            Screen.create();
            Notes.take("MDevice.cancelAll");  // Of its start.
            GameView.toForeground();
            if (hasLeft && !Notes.take("MDevice.cancelAll")) throw new IllegalStateException("nobody had left");
            while (GameView.drawFrame()) {
                Screen.show();
                savePicture();
                if (isOver) System.exit(0);  // In the middle of the game.
            }
            GameView.toBackground();  // The next game hears it.
        }
    }

    private static void play(String pictures) {
        // The app stays when the channel's player has logged out, and begins again.
        await("Kestrum.configDeveloperInfo");
        PluginWrapper.nativeOnLogoutResult("org/plugin/plugins/Kestrum", 0, "");
        await("Kestrum.configDeveloperInfo");

        tapFor("GameView.showKeyboard 2", 640, 524, 655, 310);  // Registering, and the password.
        GameView.type("peach1");
        tapFor("GameView.showKeyboard 1", 655, 220);
        if (Notes.take("GameView.showKeyboard 0")) throw new IllegalStateException("the keyboard jumps");
        GameView.type("liubei");
        GameView.press(GameView.TAB);
        GameView.press(GameView.TAB);
        GameView.type("peach1");
        save(pictures + "password.png");
        GameView.press(GameView.RETURN);
        await("GameView.showKeyboard 0");
        tap(795, 564);

        tapFor("GameView.showKeyboard 1", 640, 524, 636, 647);  // The server, and the player's name.
        GameView.type("刘备");
        save(pictures + "name.png");
        GameView.press(GameView.RETURN);
        tapFor("VantorixSDK.trackSignin", 1126, 647);
        sleep(8000);
        save(pictures + "battle.png");

        GameView.toBackground();
        await("MDevice.schedulePush");
        save(pictures + "away.png");
        GameView.toForeground();
        await("MDevice.cancelAllLocalNotifications");
        sleep(500);
    }

    // --- What a player does

    private static void tap(int x, int y) {
        GameView.touch(GameView.BEGAN, 0, x, y);
        sleep(50);
        GameView.touch(GameView.ENDED, 0, x, y);
        sleep(950);
    }

    private static void await(String note) {
        for (int i = 0; i < 10 * PATIENCE; ++i) {
            if (Notes.take(note)) return;
            sleep(100);
        }
        throw new IllegalStateException("no " + note);
    }

    /** Taps these places by turns until the game has asked this of its shell. */
    private static void tapFor(String note, int... places) {
        for (int i = 0; i < PATIENCE * places.length; i += 2) {
            tap(places[i % places.length], places[i % places.length + 1]);
            if (Notes.take(note)) return;
        }
        throw new IllegalStateException("no " + note);
    }

    /** Of what is there after all that has been said to the game. */
    private static void save(String file) {
        sleep(500);
        picture = file;
        for (int i = 0; i < 10 * PATIENCE && picture != null; ++i) sleep(100);
    }

    private static void savePicture() {
        if (picture == null) return;
        Screen.save(picture);
        picture = null;
    }

    private static void sleep(int milliseconds) {
        try {
            Thread.sleep(milliseconds);
        } catch (InterruptedException e) {
            throw new IllegalStateException(e);
        }
    }
}
