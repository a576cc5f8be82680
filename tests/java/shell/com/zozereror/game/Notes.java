package com.zozereror.game;

import java.util.ArrayList;
import java.util.List;

/** What the game has asked of the shell, for the test that looks. */
public class Notes {
    private static final List<String> all = new ArrayList<>();
    private static String failing = "";

    /** Throws where the test has said so. */
    public static synchronized void add(String method, Object... arguments) {
        StringBuilder line = new StringBuilder(method);
        for (Object argument : arguments) line.append(' ').append(argument);
        System.out.println(line);
        all.add(line.toString());
        if (method.equals(failing)) throw new IllegalStateException("🙈 " + method);
    }

    static synchronized void fail(String method) {
        failing = method;
    }

    /** Was this said since the last time that it was asked for? */
    static synchronized boolean take(String line) {
        return all.removeIf(note -> note.startsWith(line));
    }
}
