// A corner of the interface's picture, as a share of the screen from the upper left.
layout(location = 0) in vec2 share;
out vec2 place;

void main()
{
    place = share;
    gl_Position = vec4(2.0 * share.x - 1.0, 1.0 - 2.0 * share.y, 0.0, 1.0);
}
