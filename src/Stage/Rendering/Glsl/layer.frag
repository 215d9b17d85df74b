uniform sampler2D layer;
in vec2 place;
out vec4 result;

void main()
{
    result = texture(layer, place);
}
