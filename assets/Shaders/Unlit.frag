void main() {
    vec4 own = ownColor() * vColors[0];
    show(own.rgb, own.a);
}
