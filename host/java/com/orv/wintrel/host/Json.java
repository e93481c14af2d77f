package com.orv.wintrel.host;

import java.math.BigDecimal;
import java.util.ArrayList;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Map;

/**
 * JSON as Map, List, String, Boolean, BigDecimal and null. Numbers keep their digits, for the game tells
 * whole numbers from others by the decimal point.
 */
public final class Json {
    private static final int NESTING = 64;
    private final String text;
    private int at, depth;

    private Json(String text) { this.text = text; }

    /** Throws IllegalArgumentException when the text is no JSON. */
    public static Object parse(String text) {
        try {
            Json json = new Json(text);
            Object value = json.value();
            json.skipSpace();
            if (json.at != text.length()) throw json.error("text after the end");
            return value;
        } catch (StringIndexOutOfBoundsException | NumberFormatException problem) {
            throw new IllegalArgumentException("JSON ends early or holds a bad number", problem);
        }
    }

    /** The object, or an empty one for anything else. */
    public static Map<String, Object> object(String text) {
        try {
            return map(parse(text));
        } catch (IllegalArgumentException problem) {
            return new LinkedHashMap<>();
        }
    }

    @SuppressWarnings("unchecked")
    public static Map<String, Object> map(Object value) {
        return value instanceof Map ? (Map<String, Object>) value : new LinkedHashMap<>();
    }

    @SuppressWarnings("unchecked")
    public static List<Object> list(Object value) { return value instanceof List ? (List<Object>) value : new ArrayList<>(); }

    /** The value below nested objects, or null. */
    public static Object at(Object value, String... path) {
        for (String key : path) value = map(value).get(key);
        return value;
    }

    public static String text(Object value) { return value == null ? "" : value instanceof BigDecimal number ? number.toPlainString() : value.toString(); }

    public static long number(Object value) { return value instanceof Number number ? number.longValue() : 0; }

    public static Map<String, Object> of(Object... keysAndValues) {
        Map<String, Object> map = new LinkedHashMap<>();
        for (int i = 0; i < keysAndValues.length; i += 2) map.put((String) keysAndValues[i], keysAndValues[i + 1]);
        return map;
    }

    public static String write(Object value) {
        StringBuilder out = new StringBuilder();
        write(value, out);
        return out.toString();
    }

    private static void write(Object value, StringBuilder out) {
        if (value instanceof Map<?, ?> map) {
            char before = '{';
            for (Map.Entry<?, ?> entry : map.entrySet()) {
                out.append(before);
                quote(entry.getKey().toString(), out);
                out.append(':');
                write(entry.getValue(), out);
                before = ',';
            }
            out.append(map.isEmpty() ? "{}" : "}");
        } else if (value instanceof List<?> list) {
            char before = '[';
            for (Object entry : list) {
                out.append(before);
                write(entry, out);
                before = ',';
            }
            out.append(list.isEmpty() ? "[]" : "]");
        } else if (value instanceof String string) {
            quote(string, out);
        } else {
            out.append(value instanceof BigDecimal number ? number.toPlainString() : String.valueOf(value));
        }
    }

    private static void quote(String string, StringBuilder out) {
        out.append('"');
        for (int i = 0; i < string.length(); i++) {
            char c = string.charAt(i);
            if (c == '"' || c == '\\') out.append('\\').append(c);
            else if (c == '\n') out.append("\\n");
            else if (c < ' ') out.append(String.format("\\u%04x", (int) c));
            else out.append(c);
        }
        out.append('"');
    }

    private Object value() {
        skipSpace();
        char c = text.charAt(at);
        if (c == '"') return string();
        if (c == '{' || c == '[') {
            if (++depth > NESTING) throw error("nested too deep");
            Object result = c == '{' ? object() : list();
            depth--;
            return result;
        }
        for (Object word : new Object[] {true, false, null}) {
            if (text.startsWith(String.valueOf(word), at)) {
                at += String.valueOf(word).length();
                return word;
            }
        }
        int start = at;
        while (at < text.length() && "+-.0123456789eE".indexOf(text.charAt(at)) >= 0) at++;
        if (at == start || at - start > 400) throw error("unexpected '" + c + "'");
        BigDecimal number = new BigDecimal(text.substring(start, at));
        if (Math.abs((long) number.scale()) > 400) throw error("a number out of range");
        return number;
    }

    private Map<String, Object> object() {
        Map<String, Object> result = new LinkedHashMap<>();
        at++;
        skipSpace();
        if (text.charAt(at) == '}') { at++; return result; }
        while (true) {
            skipSpace();
            if (text.charAt(at) != '"') throw error("a key was expected");
            String key = string();
            skipSpace();
            if (text.charAt(at++) != ':') throw error("':' was expected");
            result.put(key, value());
            skipSpace();
            char c = text.charAt(at++);
            if (c == '}') return result;
            if (c != ',') throw error("',' or '}' was expected");
        }
    }

    private List<Object> list() {
        List<Object> result = new ArrayList<>();
        at++;
        skipSpace();
        if (text.charAt(at) == ']') { at++; return result; }
        while (true) {
            result.add(value());
            skipSpace();
            char c = text.charAt(at++);
            if (c == ']') return result;
            if (c != ',') throw error("',' or ']' was expected");
        }
    }

    private String string() {
        StringBuilder out = new StringBuilder();
        at++;
        while (true) {
            char c = text.charAt(at++);
            if (c == '"') return out.toString();
            if (c != '\\') { out.append(c); continue; }
            c = text.charAt(at++);
            switch (c) {
                case 'n' -> out.append('\n');
                case 't' -> out.append('\t');
                case 'r' -> out.append('\r');
                case 'b' -> out.append('\b');
                case 'f' -> out.append('\f');
                case 'u' -> { out.append((char) Integer.parseInt(text.substring(at, at + 4), 16)); at += 4; }
                default -> out.append(c);
            }
        }
    }

    private void skipSpace() { while (at < text.length() && text.charAt(at) <= ' ') at++; }

    private IllegalArgumentException error(String what) { return new IllegalArgumentException("JSON at " + at + ": " + what); }
}
