package com.zozereror.game;

import java.io.IOException;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.URL;
import java.nio.charset.StandardCharsets;
import java.util.ArrayDeque;
import java.util.Queue;

/** The app around the game, played by a script: Shell LIBRARY RESOURCES DATA SCRIPT. */
public class Shell {
    private static final Queue<Runnable> betweenFrames = new ArrayDeque<>();
    private static String userCenter;

    // --- Of the library that is made for the tests
    private static native void play(String script);
    private static native boolean hasFailed();

    public static void main(String[] words) {
        System.load(words[0]);
        GameView.setFolders(words[1], words[2]);
        play(words[3]);
        Screen.create();
        while (GameView.drawFrame())
            while (!betweenFrames.isEmpty()) betweenFrames.remove().run();
        System.exit(hasFailed() ? 1 : 0);
    }

    static void setUserCenter(String url) {
        userCenter = url;
    }

    /** The script's step "java". What it gives back says why it can't be done, or not yet. */
    static String obey(String line) {
        String[] words = line.split(" ", 2);
        String rest = words.length > 1 ? words[1] : "";
        switch (words[0]) {
            case "noted": return Notes.take(rest) ? "" : "not yet";
            case "fails": Notes.fail(rest); break;
            case "leaves": GameView.toBackground(); break;
            case "stalls": elsewhere(GameView::toBackground); break;
            case "returns": GameView.toForeground(); break;
            case "resumes": elsewhere(MChannel::startAnimations); break;
            case "opener": MDevice.opener = rest; break;
            case "loses": betweenFrames.add(Screen::create); break;
            case "taps": tap(rest.split(",")); break;
            case "types": elsewhere(() -> GameView.type(rest)); break;
            case "presses": elsewhere(() -> GameView.press(Integer.parseInt(rest))); break;
            case "pays": elsewhere(() -> MChannel.onPay(rest)); break;
            case "shares": elsewhere(() -> MChannel.onfbShare(rest)); break;
            default: return "no such word";
        }
        return "";
    }

    private static void tap(String[] place) {
        float x = Float.parseFloat(place[0]), y = Float.parseFloat(place[1]);
        elsewhere(() -> GameView.touch(GameView.BEGAN, 0, x, y));
        betweenFrames.add(() -> elsewhere(() -> GameView.touch(GameView.ENDED, 0, x, y)));
    }

    /** A phone's kits answer on threads of their own. Here the game waits for it, and so each run is the same. */
    public static void elsewhere(Runnable work) {
        Thread thread = new Thread(work);
        thread.start();
        try {
            thread.join();
        } catch (InterruptedException e) {
            throw new IllegalStateException(e);
        }
    }

    /** What the channel's user center answers; empty when it refuses. */
    public static String post(String page, String form) {
        try {
            HttpURLConnection connection = (HttpURLConnection) new URL(userCenter + page).openConnection();
            connection.setDoOutput(true);
            try (OutputStream out = connection.getOutputStream()) {
                out.write(form.getBytes(StandardCharsets.UTF_8));
            }
            return new String(connection.getInputStream().readAllBytes(), StandardCharsets.UTF_8);
        } catch (IOException e) {
            return "";
        }
    }
}
